import angular from 'angular'
import { vi } from 'vitest'
import { startSampleApp } from '~/app/model/test-app'
import { permissionsModule } from '~/auth/permissions'
import { provideSubscribeOnScope } from '~/core-components/helpers/scope-glue'
import { english } from '~/i18n/en'
import type { Services } from '~/platform/services'
import { formatMessage } from '~/platform/translation/message-format'

/**
 * Gives the scopes the `$subscribeOnScope` that the controllers call.
 */
const scopes = angular.module('test.scopes', []).run(provideSubscribeOnScope).name

/**
 * A key without an English text comes back as it is.
 */
const text = (key: string, params?: object) =>
  formatMessage(english[key as keyof typeof english] ?? key, params)

/** For tests: the screens of the sample company's admin. Questions are answered with yes. */
export async function startAdminScreens() {
  const app = await startSampleApp('admin', permissionsModule, scopes)
  const id = app.idOf('organizations', 'Calder Valley Field Services')
  const organization = await app.get('OrganizationDomain').$get(id)
  if (!organization) throw new Error('There is no organization')
  return {
    ...app,
    organization,
    showI18nMessage: vi.fn(),
    $translate: { text, instant: text } as never as Services['$translate'],
    $popup: { confirm: vi.fn(async () => true) },
    // Isolated: a child of the root scope that doesn't inherit its properties.
    newScope: () => app.get('$rootScope').$new(true),
  }
}

export type AdminScreens = Awaited<ReturnType<typeof startAdminScreens>>
