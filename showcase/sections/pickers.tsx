/*
 * Opens selection dialogs, a reason dialog and a help text from plain React buttons. The dialogs
 * belong to AngularJS, so the module builds an injector of its own at load and fetches services
 * from it on a click. The lists to pick from are generated, with 12, 5,000 or no entries.
 */
import angular from 'angular'
import { BehaviorSubject } from 'rxjs'
import { selectorsModule, statusRejectionModal } from '~/core-components/choosing/selectors'
import { loadingIconModule } from '~/core-components/marks/loading-icon'
import { helpModule } from '~/core-components/overlays/help'
import { domainList } from '~/domain/directives/domain-list'
import { excludeDomain } from '~/domain/directives/filters'
import type { Services } from '~/platform/services'
import { legacyServicesModule } from '../legacy-services'
import type { Section } from '../section'
import { showcaseModule } from '../start-services'

const datesModule = angular
  .module('showcase.pickers', [
    selectorsModule,
    loadingIconModule,
    helpModule,
    legacyServicesModule,
  ])
  .filter('excludeDomain', excludeDomain)
  .directive('domainList', domainList).name

/**
 * The last argument turns on strict injection: a function without explicit dependency annotations
 * throws instead of having its parameter names read.
 */
const injector = angular.injector(['ng', showcaseModule, datesModule], true)
const get = <Name extends keyof Services>(name: Name) => injector.get<Services[Name]>(name)

/**
 * Builds an object keyed by id, so buildSites(2) has site-0 and site-1, and buildSites(0) is
 * empty. The text of an entry comes from its toString. $toObservable is added with defineProperty,
 * which makes it non-enumerable, so Object.keys and similar loops see only sites.
 */
const buildSites = (count: number) => {
  const sites = Array.from({ length: count }, (_, index) => {
    const name = `Site ${index + 1}, {{7*7}} <b>north</b>`
    return [`site-${index}`, { $id: `site-${index}`, toString: () => name }]
  })
  const list = Object.fromEntries(sites)
  return Object.defineProperty(list, '$toObservable', { value: () => new BehaviorSubject(list) })
}

/**
 * The empty catch handles a rejected dialog promise, which would otherwise count as unhandled.
 */
const pick = (count: number) =>
  get('$modal')
    .showBasicSelector({ locals: { loadList: () => buildSites(count) } })
    .catch(() => {})

const PICKERS = {
  'One of 12': () => pick(12),
  'One of 5,000': () => pick(5000),
  'None to pick': () => pick(0),
  'A reason': () =>
    get('$modal')
      .show({ template: statusRejectionModal, controller: 'StatusRejectionDialogController' })
      .catch(() => {}),
  Help: () =>
    get('$help')
      .showTextModal('Columns of the file', 'Name        required\nDescription optional\n  {{7*7}}')
      .catch(() => {}),
}

export const section: Section = {
  name: 'Pickers',
  group: 'Page templates',
  render: () => (
    <div className="Showcase__row">
      {Object.entries(PICKERS).map(([label, open]) => (
        <button key={label} type="button" className="button" onClick={open}>
          {label}
        </button>
      ))}
    </div>
  ),
}
