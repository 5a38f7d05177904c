/*
 * Checks that the parts of the assembled app fit together: what pages and templates name is
 * registered, and what the store modules declare is wired into the root epic and reducer. One
 * injector, made before the tests and never bootstrapped, answers the questions about names; the
 * first test also loads the screens' modules into it. The store modules are imported separately by
 * glob, so that a machine or selector can be compared with what the feature list gathers. Most
 * tests collect the offenders as readable strings and expect none, so a failure shows which names
 * to mend.
 */
import 'fake-indexeddb/auto'
import '@uirouter/angularjs'
import angular from 'angular'
import { beforeAll, expect, it } from 'vitest'
import { appModule } from '~/app/app-module'
import * as stateNames from '~/app/navigation/state-names'
import type { PageState } from '~/platform/pages/page-state'
import type { Screens } from '~/platform/pages/screens'
import { AbstractEpics } from '~/state/epics/abstract-epics'
import { ReduxList } from '~/state/lists/redux-list'
import { getPartName } from '~/state/slice-parts'
import { gather } from './features'
import { rootReducer } from './root-reducer'

const templates = import.meta.glob<string>('/src/**/*.html', {
  query: '?raw',
  import: 'default',
  eager: true,
})
/** Dialogs have code of their own too, and no route that would load it. */
const allScreens = import.meta.glob<Partial<Screens>>(
  ['/src/**/screens.ts', '/src/**/screens/index.ts'],
  { eager: true },
)
/**
 * Matches such as `/src/tasks/store/selectors.ts`; the negated patterns take out shared state
 * code, tests and test helpers. Being eager, it evaluates these modules as soon as the test file
 * loads, which `machines` below relies on.
 */
const stores = import.meta.glob<Record<string, unknown>>(
  [
    '/src/*/store/**/*.ts',
    '/src/app/explore/**/*.ts',
    '/src/app/model/*.ts',
    '!/src/state/**',
    '!/src/**/*.test.ts',
    '!/src/**/test-*.ts',
  ],
  { eager: true },
)

let $injector: angular.auto.IInjectorService
let controllers: { has(name: string): boolean }

/**
 * AngularJS hands out providers only while modules are configured, so this one is captured here.
 * It stays current: controllers registered by modules loaded later are found through it too.
 */
const readControllers = ($controllerProvider: typeof controllers) => {
  controllers = $controllerProvider
}
// The injector below is strict about annotations and would refuse this function without `$inject`.
readControllers.$inject = ['$controllerProvider']

beforeAll(() => {
  // Holds the module's name, not the module. `$rootElement` normally comes from bootstrapping,
  // which does not happen here, and the promise of `loaded` never settles, so nothing that waits
  // for it goes on.
  const test = angular
    .module('test.names', [])
    .config(readControllers)
    .value('$rootElement', angular.element(document.body))
    // The app is put together here, and not started.
    .value('AppBootstrapper', { loaded: () => new Promise(() => {}) }).name
  // The test module comes last because a later registration replaces an earlier one of the same
  // name.
  $injector = angular.injector(['ng', appModule.name, test], true)
})

/**
 * AngularJS registers `task-card` as `taskCard`, and the directive itself as the service
 * `taskCardDirective`.
 */
const toCamelCase = (name: string) => name.replace(/-(\w)/g, (_, letter) => letter.toUpperCase())

/** Elements of the UI kit define themselves. */
const isDirective = (element: string) =>
  element.startsWith('ion-') || $injector.has(`${toCamelCase(element)}Directive`)

/** Some elements only name a place in the one around them. */
const isSlot = ({ localName, parentElement }: Element) => {
  const around = `${toCamelCase(parentElement?.localName ?? '')}Directive`
  // The service is an array, since several directives may share a name; only the first one's slots
  // are considered.
  const [directive] = $injector.has(around) ? $injector.get<angular.IDirective[]>(around) : []
  // `transclude` may also be `true` or `'element'`; only the object form names slots.
  const slots = typeof directive?.transclude === 'object' ? directive.transclude : {}
  // With `transclude: { title: '?cardTitle' }`, a `card-title` directly inside is a slot. The
  // question mark only marks it as optional.
  return Object.values(slots).some((slot) => slot.replace('?', '') === toCamelCase(localName))
}

function* findMissing(where: string, template: string) {
  // The content of a `template` element is inert, so parsing it neither runs scripts nor loads
  // images.
  const { content } = Object.assign(document.createElement('template'), { innerHTML: template })
  for (const element of content.querySelectorAll('*')) {
    const { localName } = element
    // Only names with a hyphen are checked; plain HTML elements have none.
    if (localName.includes('-') && !isDirective(localName) && !isSlot(element))
      yield `${where}: <${localName}>`
    // The component is looked up as an injectable service by its `name` attribute.
    if (localName === 'react-component' && !$injector.has(element.getAttribute('name') ?? ''))
      yield `${where}: component ${element.getAttribute('name')}`
    // `TaskController as vm` yields `TaskController`; an element without the attribute yields
    // undefined and is skipped.
    const [controller] = element.getAttribute('ng-controller')?.split(' ') ?? []
    if (controller && !controllers.has(controller)) yield `${where}: ${controller}`
  }
}

/** A page that is one component takes its properties from the controller, by the name it has there. */
const isSupplied = (controllerAs: string | undefined, template: unknown) => {
  // For `<react-component name="page" props="vm.page">` the owner is `vm`, which must equal
  // `controllerAs`. A template of another shape has no owner and passes.
  const owner = /^<react-component .*props="(\w+)\./.exec(`${template}`)?.[1]
  return !owner || owner === controllerAs
}

it('finds every controller, component and element that pages and templates name', async () => {
  const states = $injector.get<{ get(): PageState[] }>('$state').get()
  // Pages may bring their controllers lazily. Without this step those would be reported as
  // missing.
  await Promise.all(states.map(({ loadScreens }) => loadScreens?.($injector)))
  $injector.loadNewModules(Object.values(allScreens).flatMap(({ screens = [] }) => screens))
  const views = await Promise.all(
    states.flatMap(({ name, views }) =>
      Object.values(views ?? {}).map(async ({ controller, controllerAs, template }) => ({
        name,
        controller,
        controllerAs,
        template: typeof template === 'function' ? await template() : template,
      })),
    ),
  )
  // Without any views the lists below would be empty and the test would pass without checking
  // anything.
  expect(views.length).toBeGreaterThan(5)
  // A controller given as a function needs no lookup; only names can be wrong.
  const unknown = views.flatMap(({ name, controller, controllerAs, template }) => [
    ...(typeof controller === 'string' && !controllers.has(controller)
      ? [`${name}: ${controller}`]
      : []),
    ...(isSupplied(controllerAs, template) ? [] : [`${name}: props of ${controllerAs}`]),
    ...(typeof template === 'string' ? findMissing(name, template) : []),
  ])
  const inFiles = Object.entries(templates).flatMap(([file, text]) => [...findMissing(file, text)])
  expect([...unknown, ...inFiles]).toEqual([])
})

it('has a page for every way that the app names', () => {
  const { areaViews, ...areas } = stateNames
  // An export is either one state name or an object whose values are state names.
  const names = Object.values(areas).flatMap((area) =>
    typeof area === 'string' ? area : Object.values<string>(area),
  )
  const $state = $injector.get<{ get(name: string): PageState | null }>('$state')
  expect(names).toContain('app.settings')
  // `$state.get` answers null for a name that no state is registered under.
  expect(names.filter((name) => !$state.get(name))).toEqual([])
})

it('knows of every page what it is about, or that it shows without having chosen anything', () => {
  const pages = $injector.get<{ get(): PageState[] }>('$state').get()
  const others = pages.filter(
    ({ name, abstract, data }) => name.startsWith('app.') && !abstract && !data?.about,
  )
  // The list is exact both ways: a new page without `about` must be added, and one that gains it
  // must be removed.
  expect(others.map(({ name }) => name).sort()).toEqual([
    'app.file-cache',
    'app.navigation-orgs-list',
    'app.pending-uploads',
    'app.personnel-detail',
    'app.settings',
    'app.teams-detail',
    'app.user-activity',
    'app.user-conversations',
    'app.user-home',
  ])
})

/** The lists, records, commands and dialogs that the features' store modules export. */
const machines = Object.entries(stores).flatMap(([file, exports]) =>
  Object.entries(exports).flatMap(([name, value]) => {
    const { epics } = (value ?? {}) as { epics?: unknown }
    // The class check keeps out exports whose `epics` is something else, such as a plain array.
    return epics instanceof AbstractEpics ? [{ name: `${name} of ${file}`, value, epics }] : []
  }),
)

it('runs the epics of every machine that a feature declares', () => {
  // Epics are compared by identity, so a feature must list the very functions that the machine
  // holds. One missing epic is enough to report the machine.
  const running = new Set(gather(({ epics }) => epics))
  const forgotten = machines.filter(({ epics }) => !epics.epics.every((epic) => running.has(epic)))
  expect(forgotten.map(({ name }) => name)).toEqual([])
})

it('keeps the state of every part that a selector reads', () => {
  // Starting from undefined makes the reducers answer with their initial state.
  const state = rootReducer(undefined, { type: '', payload: {} })
  const selectors = Object.entries(stores).flatMap(([file, exports]) =>
    Object.entries(exports).flatMap(([name, value]) =>
      typeof value === 'function' && getPartName(value)
        ? [{ name: `${name} of ${file}`, value }]
        : [],
    ),
  )
  expect(selectors.length).toBeGreaterThan(5)
  // Only undefined counts as forgotten; a part that starts as null or empty is kept.
  const forgotten = selectors.filter(({ value }) => value(state) === undefined)
  expect(forgotten.map(({ name }) => name)).toEqual([])
})

it('tells the member of every deletion that fails', () => {
  const told = new Set(gather(({ deleteErrors }) => deleteErrors).map(({ TYPE }) => TYPE))
  // Only lists with `useDelete` are asked for; their error action must be among the `deleteErrors`
  // of some feature.
  const silent = machines.filter(
    ({ value }) =>
      value instanceof ReduxList &&
      value.options.useDelete &&
      !told.has(value.actions.deleteItemError.TYPE),
  )
  expect(silent.map(({ name }) => name)).toEqual([])
})
