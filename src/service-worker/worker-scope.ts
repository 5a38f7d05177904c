/** The parts of a service worker's world that ours uses: a page's types do not know them. */
export interface WorkerScope {
  registration: {
    showNotification(title: string, options: PushNotificationOptions): Promise<void>
    pushManager: PushManager
  }
  clients: {
    matchAll(options: { type: 'window'; includeUncontrolled: boolean }): Promise<AppWindow[]>
    openWindow?(address: string): Promise<unknown>
  }
  skipWaiting(): Promise<void>
  addEventListener<Name extends keyof WorkerEvents>(
    name: Name,
    handler: (event: WorkerEvents[Name]) => void,
  ): void
}

export interface PushNotificationOptions extends NotificationOptions {
  actions?: { action: string; title: string }[]
}

export interface AppWindow {
  focused: boolean
  focus?(): Promise<unknown>
}

/** The worker lives at least until the given work is done. */
interface LastingEvent extends Event {
  waitUntil(work: Promise<unknown>): void
}

interface WorkerEvents {
  install: LastingEvent
  activate: LastingEvent
  push: LastingEvent & { data: { text(): string } | null }
  notificationclick: LastingEvent & {
    /** Empty when the notification itself was pressed. */
    action: string
    notification: Pick<Notification, 'data' | 'close'>
  }
  pushsubscriptionchange: LastingEvent
}
