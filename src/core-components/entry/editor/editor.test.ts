/*
 * Tests the two halves of the editor folder. The first half puts stub fields into an
 * `InPlaceEditor` and checks that they open, revert and save as one. The second compiles a small
 * directive around `TransformerDirectiveFactory` and reads the drawn text after each change of
 * mode, including fades, slow templates and refused set-ups. Animation is off unless a test adds
 * `animate` and `matchMedia` itself, so in the others the old content goes at once.
 */
import angular from 'angular'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { rest, startLegacy } from '~/core-components/test-legacy'
import { InPlaceEditor, type Transformable, type TransformerConfig, transformerModule } from '.'

describe('the fields of a screen', () => {
  // The mode follows the calls to `edit` and `view`, so a test can read the outcome as well as
  // count the calls.
  const buildField = () => {
    let isEditing = false
    return {
      edit: vi.fn(() => {
        isEditing = true
      }),
      view: vi.fn(() => {
        isEditing = false
      }),
      revert: vi.fn(),
      isEditMode: () => isEditing,
    }
  }
  const open = (update?: () => Promise<unknown>) => {
    const model = { $save: vi.fn(async () => null) }
    const revert = vi.fn()
    const editor = new InPlaceEditor({ getModel: () => model, update, revert })
    const fields = { name: buildField(), place: buildField() }
    for (const [property, field] of Object.entries(fields)) editor.addEditor(field, property)
    return { editor, model, revert, ...fields }
  }
  // Failed saves may log to the console, which would clutter the output. The function returned
  // here is run by Vitest after each test.
  beforeEach(() => {
    vi.spyOn(console, 'error').mockReturnValue()
    return () => vi.restoreAllMocks()
  })

  it('open together, and are taken back together', () => {
    const { editor, revert, name, place } = open()
    editor.toggle()
    expect([editor.isEditMode(), place.isEditMode()]).toEqual([true, true])
    editor.toggle()
    expect(
      [name, place].map((field) => [field.revert.mock.calls.length, field.isEditMode()]),
    ).toEqual([
      [1, false],
      [1, false],
    ])
    expect(revert).toHaveBeenCalledOnce()
  })

  it('follow the first field that is still there', () => {
    const { editor, name, place } = open()
    place.edit()
    expect(editor.isEditMode()).toBe(false)
    // The property `name` belongs to the other field, so this removal must change nothing. Once
    // `name` itself leaves, `place` comes first, and it is open.
    editor.removeEditor(place, 'name')
    expect(editor.isEditMode()).toBe(false)
    editor.removeEditor(name, 'name')
    expect(editor.isEditMode()).toBe(true)
    editor.removeEditor(place, 'place')
    // With no field left, toggling returns before it edits or reverts.
    editor.toggle()
    expect([editor.isEditMode(), editor.getEditor('place')]).toEqual([false, undefined])
  })

  it('are saved once at a time, by the model or by what the screen gives', async () => {
    const { editor, model } = open()
    editor.edit()
    const save = editor.blockingSave()
    // The second call comes while the first save is pending and gives undefined in place of a
    // promise. After the first has ended, a further call saves again, hence the two calls of
    // `$save`.
    expect([editor.isWorking(), editor.blockingSave()]).toEqual([true, undefined])
    await save
    expect([editor.isWorking(), editor.isEditMode()]).toEqual([false, false])
    await editor.blockingSave()
    expect(model.$save).toHaveBeenCalledTimes(2)

    const update = vi.fn(async () => {})
    const other = open(update)
    await other.editor.save()
    expect([update.mock.calls.length, other.model.$save.mock.calls.length]).toEqual([1, 0])
  })

  it.each([
    ['rejects', () => Promise.reject(new Error('refused'))],
    [
      'throws',
      () => {
        throw new Error('refused')
      },
    ],
  ])('stay open when the save %s', async (_how, update) => {
    // An `update` that throws before it returns a promise must look to the caller just like one
    // that rejects: a rejected promise, no longer working, fields still open.
    const { editor } = open(update)
    editor.edit()
    await expect(editor.save()).rejects.toThrow('refused')
    expect([editor.isWorking(), editor.isEditMode()]).toEqual([false, true])
  })

  it.each([
    [null, 'Must be an object'],
    [{}, 'Requires a valid getModel function'],
    [{ getModel() {}, update: 1 }, "'update' must be a function"],
  ])('need valid options, not %j', (options, problem) => {
    expect(() => new InPlaceEditor(options as never)).toThrow(problem)
  })
})

describe('an element that switches modes', () => {
  const arrived = vi.fn<(markup: string) => void>()
  // Creating the module `item` anew on each call replaces the one before, so directives of earlier
  // tests do not pile up. The outer scope holds `mode` as gallery, which counts only for markup
  // that binds `current-mode`.
  const open = (config: Partial<TransformerConfig>, markup = '<task-item></task-item>') => {
    class Item implements Transformable {
      currentMode?: string
      $changeMode?: (mode: string) => void
    }
    const binding = { currentMode: '=?' }
    const directive = (
      TransformerDirectiveFactory: (config: object) => angular.IDirectiveCompileFn,
    ): angular.IDirective => ({
      scope: binding,
      bindToController: binding,
      controller: Item,
      controllerAs: 'item',
      compile: TransformerDirectiveFactory({
        controllerAs: 'item',
        bindToController: true,
        ...config,
      }),
    })
    directive.$inject = ['TransformerDirectiveFactory']
    angular.module('item', [transformerModule]).directive('taskItem', directive)
    const legacy = startLegacy(['item'], { $log: { debug() {} } as never })
    const host = legacy.draw(markup, { mode: 'gallery', name: 'Roof' })
    const item = host.querySelector('task-item') as HTMLElement
    const controller = angular.element(item).isolateScope<angular.IScope & { item: Item }>().item
    // Templates arrive through `$q`, whose callbacks run in a digest. `$apply` runs one, so the
    // new content can be read right after it.
    const change = (mode: string) => {
      legacy.scope.$apply(() => controller.$changeMode?.(mode))
      return item.textContent
    }
    return { ...legacy, item, controller, change }
  }
  // The template function of gallery reaches the outer `name` in two steps: from the scope of the
  // content to the isolate scope, and from there to the scope of the page.
  const modes = [
    { name: 'list', template: '<p>List</p>', defaultMode: true },
    { name: 'gallery', template: () => '<p ng-bind="$parent.$parent.name"></p><i>!</i>' },
    { name: 'empty', template: '' },
  ]

  afterEach(() => {
    document.body.replaceChildren()
    vi.restoreAllMocks()
    vi.unstubAllGlobals()
    // `animate` was assigned straight to the prototype, which neither restoring mocks nor
    // unstubbing globals undoes. Left there, it would turn on fading in later tests.
    Reflect.deleteProperty(Element.prototype, 'animate')
  })

  // A bound `currentMode` that has a value wins over the default mode, as the last row shows.
  it.each([
    ['', 'List'],
    ['default-mode="gallery"', 'Roof!'],
    ['default-mode="list" current-mode="mode"', 'Roof!'],
  ])('starts with %s as "%s"', (attributes, text) => {
    const { item } = open({ modes }, `<task-item ${attributes}></task-item>`)
    expect(item.textContent).toBe(text)
  })

  it('shows one content at a time, and ends the scope of the one before', () => {
    const { item, change, scope } = open({ modes }, '<task-item current-mode="mode"></task-item>')
    const first = angular.element(item.querySelector('p') as HTMLElement).scope()
    const ended = vi.fn()
    first.$on('$destroy', ended)
    // An unknown mode is ignored: the content stays and its scope lives on. Only the switch to
    // list ends it, and the count goes from 0 to 1.
    expect([change('gallery'), change('unknown'), ended.mock.calls.length]).toEqual([
      ...['Roof!', 'Roof!'],
      0,
    ])
    expect([change('list'), ended.mock.calls.length]).toEqual(['List', 1])
    // This goes the other way round: the outer value changes, and the two-way binding carries it
    // to the watch of the directive.
    scope.$apply('mode = "empty"')
    expect(item.innerHTML).toMatch(/^<div hidden=""[^>]*><\/div>$/)
  })

  it('lets a content fade over the next one, until a third one comes', async () => {
    // Collects the resolvers of all fades, so that they last until the test ends them.
    const ends: (() => void)[] = []
    const fade = () => ({ finished: new Promise<void>((resolve) => ends.push(resolve)) })
    Object.assign(Element.prototype, { animate: fade })
    vi.stubGlobal('matchMedia', () => ({ matches: false }))
    const { item, change } = open({ modes })
    // New content goes in front of the one that fades, hence `Roof!List`. On the way back the
    // fading List is removed at once, and Roof! fades behind the new List; without that removal
    // three contents would stand there.
    expect([change('gallery'), change('list')]).toEqual(['Roof!List', 'ListRoof!'])
    for (const end of ends) end()
    await rest()
    expect(item.textContent).toBe('List')
  })

  it('measures all that switch at once before it draws the first: the page is laid out once', () => {
    const steps: string[] = []
    // `push` returns the new length, which serves as the number that `offsetTop` has to give.
    vi.spyOn(HTMLElement.prototype, 'offsetTop', 'get').mockImplementation(() => steps.push('look'))
    Object.assign(Element.prototype, {
      animate() {
        steps.push('draw')
        return { finished: Promise.resolve() }
      },
    })
    vi.stubGlobal('matchMedia', () => ({ matches: false }))
    const { scope } = open({ modes }, '<task-item current-mode="mode"></task-item>'.repeat(3))
    scope.$apply('mode = "list"')
    expect(steps.lastIndexOf('look')).toBeLessThan(steps.indexOf('draw'))
    // Without a single look, `lastIndexOf` would give -1 and the comparison above would pass for
    // nothing.
    expect(steps).toContain('look')
  })

  it('skips a mode whose template comes too late', async () => {
    let arrive = (_value: string) => {}
    const late = {
      name: 'late',
      template: (_element: unknown, _attributes: unknown, value: unknown) => `<p>${value}</p>`,
      compileOnPromise: () =>
        new Promise<string>((resolve) => {
          arrive = resolve
        }),
    }
    const { item, change } = open({ modes: [...modes, late] })
    change('late')
    change('gallery')
    // By now gallery is the mode asked for, so the late template is compiled but not drawn.
    arrive('Late')
    await rest()
    expect(item.textContent).toBe('Roof!')
    // The template is kept from the first request, so the second one draws it within the same
    // digest.
    expect(change('late')).toBe('Late')
  })

  // Names are compared without regard to case, so `List` clashes with `list`.
  it.each([
    [{ modes: undefined }, 'containing an array'],
    [{ modes: [{ name: 'list' }] }, 'Invalid mode object'],
    [{ modes: [...modes, { name: 'List', template: '' }] }, 'duplicate modes'],
  ])('refuses the set-up %j', (config, problem) => {
    expect(() => open(config as never)).toThrow(problem)
  })

  it('takes the last wish of a controller that was early', () => {
    const { get, scope } = startLegacy([transformerModule])
    const controller: Transformable = {}
    const { changeMode } = get('TransformerMixin')(scope, controller)
    changeMode('a')
    changeMode('b')
    // The first digest finds no `$changeMode` and keeps waiting. The second passes on `b` alone,
    // as it replaced `a`; from then on calls go straight through.
    scope.$digest()
    controller.$changeMode = arrived
    scope.$digest()
    changeMode('c')
    expect(arrived.mock.calls).toEqual([['b'], ['c']])
  })
})
