/*
 * Adapts a push plugin, whose client speaks in named events, to the bridge's `PushClient`.
 * `registerForPush` turns the categories into the plugin's options, calls `init`, and then
 * subscribes the handlers on the client it got. Messages pass through `toMessage` on their way to
 * a handler, and only `finish` is handed back.
 */
import type { PushAction, PushClient, PushHandlers, PushMessage, PushOptions } from './phone-bridge'

interface PluginMessage {
  title?: string
  message?: string
  additionalData?: { foreground?: boolean }
}

/** One registration; the actions of messages come as events under their own names. */
interface PluginClient {
  on(event: 'registration', handler: (registration: { registrationId: string }) => void): void
  on(event: 'error', handler: (error: unknown) => void): void
  on(event: string, handler: (message: PluginMessage) => void): void
  finish(succeed: () => void, fail: (error: unknown) => void, id: number): void
}

export interface PushPlugin {
  init(options: object): PluginClient
}

/** The plugin's names for the buttons of one category, in their order. */
const PLACES = ['yes', 'no', 'maybe']

const toButton = ({ event, title, opensApp, isDestructive }: PushAction) => ({
  callback: event,
  title,
  foreground: opensApp,
  destructive: isDestructive,
})

/**
 * The place in the list picks the key: two actions become `yes` and `no`. `PLACES` has three
 * names, so a category may hold at most three actions.
 */
const toCategory = (actions: readonly PushAction[]) =>
  Object.fromEntries(actions.map((action, place) => [PLACES[place], toButton(action)]))

/**
 * `data` keeps the whole of `additionalData`, `foreground` included. A message without it counts
 * as one that came in the background.
 */
const toMessage = ({ title, message, additionalData }: PluginMessage): PushMessage => ({
  title,
  text: message,
  data: additionalData,
  isInForeground: additionalData?.foreground === true,
})

export function registerForPush(
  plugin: PushPlugin,
  { iconColor, categories }: PushOptions,
  { onToken, onMessage, onAction, onError }: PushHandlers,
): PushClient {
  const client = plugin.init({
    android: { iconColor },
    ios: {
      alert: true,
      badge: true,
      sound: true,
      categories: Object.fromEntries(
        Object.entries(categories).map(([name, actions]) => [name, toCategory(actions)]),
      ),
    },
  })
  client.on('registration', ({ registrationId: token }) => onToken({ token }))
  client.on('notification', (message) => onMessage(toMessage(message)))
  client.on('error', onError)
  // `onAction` gets the event's name from this loop, since the message does not carry it.
  for (const { event } of Object.values(categories).flat())
    client.on(event, (message) => onAction(event, toMessage(message)))
  return {
    finish: (id) =>
      client.finish(
        () => {},
        () => {},
        id,
      ),
  }
}
