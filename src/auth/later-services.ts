import type angular from 'angular'

/** What sign-in asks of services that an app may do without. */
interface LaterServices {
  audioNotificationService: { playLogin(): unknown; playLogout(): unknown }
  mobilePushService: { disablePush(userId: string): PromiseLike<unknown> }
}

export const findService = <Name extends keyof LaterServices>(
  $injector: angular.auto.IInjectorService,
  name: Name,
) => ($injector.has(name) ? $injector.get<LaterServices[Name]>(name) : null)
