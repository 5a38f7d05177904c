import { of } from 'rxjs'
import { I18nComponent } from '~/core-utilities/i18n'

const $translate = { isReady: () => true, loaded$: of(undefined), text: (key: string) => key }

/** Lets components show the keys of their texts: to be measured they need no words. */
export function showKeys(...components: { dependencies: object }[]) {
  for (const { dependencies } of [I18nComponent, ...components])
    Object.assign(dependencies, { $translate })
}
