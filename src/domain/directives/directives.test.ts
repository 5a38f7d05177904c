/*
 * Tests the filters, the instance list, the error text and the property editor with a small pet
 * class and a fixed table of texts in place of the translation service. Directives are compiled
 * from markup on a fresh child scope and digested, and the tests then read the DOM. The DOM
 * follows the scope only in a digest, so later changes to the scope need another one. The filter
 * and list tests share two pets, while each editor test builds its own because it may change it.
 */
import angular from 'angular'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { domainClass, type ServiceOf } from '~/domain/entities'
import { buildTestInjector } from '~/domain/entities/test-injector'
import { FieldError } from '~/domain/validation/field-error'
import { domainDirectivesModule } from '.'

/**
 * The fields differ so that the editor has to pick different controls: text, text area, number,
 * checkbox, choice list, and a text input with a keyboard hint.
 */
const PetDomainProvider = domainClass(
  {
    className: 'PetDomain',
    collection: 'pets',
    fields: {
      name: { type: 'string' },
      legs: { type: 'number', nullable: true },
      story: { type: 'string', nullable: true, widget: 'textarea', maxSize: 9 },
      vet: { type: 'string', nullable: true, widget: 'tel' },
      isTame: { type: 'boolean' },
      mood: { type: 'string', inList: ['calm', 'wild'], nullable: true },
    },
  },
  [],
  (Base) =>
    class PetDomain extends Base {
      override toString() {
        return `Pet ${this.name}`
      }

      shout() {
        return this.name.toUpperCase()
      }
    },
)

declare module '~/platform/services' {
  interface Services {
    PetDomain: ServiceOf<typeof PetDomainProvider>
  }
}

angular.module('test.pets', []).provider('PetDomain', PetDomainProvider)

/**
 * A key that is absent here comes back unchanged, which is how the directives recognise a missing
 * text. The gaps, such as 'Pet.name.null' and a null text for legs, are therefore part of the
 * tests.
 */
const TEXTS: Record<string, string> = {
  'pets.properties.name.label': 'Name of the pet',
  'pets.properties.story.null.message': 'No story',
  'boolean.display.value.true': 'Yes',
  'boolean.display.value.false': 'No',
  'default.null.message': 'Please give a value',
  'Pet.name.long': 'Too long',
}
const { get } = buildTestInjector({
  modules: ['test.pets', domainDirectivesModule],
  services: { $translate: { text: (key: string) => TEXTS[key] ?? key } },
})
const Pet = get('PetDomain')
/**
 * The keys must equal the ids, because excludeDomain compares the ids of listed instances with the
 * keys of the collection.
 */
const pets = {
  a: new Pet({ $id: 'a', name: 'Rex', legs: 4 }),
  b: new Pet({ $id: 'b', name: 'Tim' }),
}

/**
 * Members go onto the scope before linking, since directives read their bindings while they link.
 * The digest then renders the bindings and runs the attribute observers.
 */
const show = (markup: string, members: object) => {
  const scope = Object.assign(get('$rootScope').$new(), members) as angular.IScope &
    Record<string, unknown>
  const element = get('$compile')(markup)(scope)[0]
  scope.$digest()
  return { scope, element: element as HTMLElement }
}
const textsOf = (element: HTMLElement, selector: string) =>
  [...element.querySelectorAll(selector)].map(({ textContent }) => textContent?.trim())

// Vitest runs the returned function after each test, which restores console.warn. Some warnings
// are expected, for instance for fields without a label text.
beforeEach(() => {
  vi.spyOn(console, 'warn').mockReturnValue()
  return () => vi.restoreAllMocks()
})

describe('the filter', () => {
  // Only the keys of a record count for exclusion, so { a: false } still drops a. In ['a', pets.b]
  // the bare string is no record and is ignored, which leaves out b alone. '4' finds nothing
  // because filterDomain looks at text values and legs is a number.
  it.each([
    ['excludeDomain', { a: false }, ['b']],
    ['excludeDomain', ['a', pets.b], ['a']],
    ['excludeDomain', [], ['a', 'b']],
    ['filterDomain', 'EX', ['a']],
    ['filterDomain', '4', []],
    ['filterDomainAsString', 'pet t', ['b']],
  ])('%s keeps by %j the entries %j', (name, query, kept) => {
    const $filter = get('$injector').get<angular.IFilterService>('$filter')
    const filter = $filter<(entries: object, query: unknown) => object>(name)
    expect(Object.keys(filter(pets, query))).toEqual(kept)
    expect(filter(pets, '')).toBe(pets)
  })
})

describe('a list of instances', () => {
  it('marks the chosen one, tells of a choice and leaves out what is excluded', () => {
    const onSelect = vi.fn()
    const { element, scope } = show(
      `<domain-list list="pets" selected-entry="chosen" on-select="onSelect"
        exclude-filter="without" to-string-method="shout"></domain-list>`,
      { pets, chosen: pets.b, onSelect, without: null },
    )
    expect([textsOf(element, '.item'), textsOf(element, '.item-selected')]).toEqual([
      ['REX', 'TIM'],
      ['TIM'],
    ])
    // The click runs select within a digest, which carries the choice from the isolate scope back
    // to chosen. on-select evaluates to the function itself, which the list then calls with the
    // item.
    element.querySelector<HTMLElement>('.item')?.click()
    expect([scope.chosen, onSelect.mock.calls]).toEqual([pets.a, [[pets.a]]])
    scope.without = { b: true }
    scope.$digest()
    expect(textsOf(element, '.item')).toEqual(['REX'])
  })

  it('follows what its load action gives', () => {
    const $bindToScope = vi.fn((scope, name) => Object.assign(scope, { [name]: pets }))
    const { element } = show(`<domain-list load-action="load" auto-load="true"></domain-list>`, {
      load: () => ({ $bindToScope }),
    })
    expect(textsOf(element, '.item')).toEqual(['Pet Rex', 'Pet Tim'])
  })
})

describe('the errors of a field', () => {
  const error = (code: string) =>
    new FieldError({
      field: 'name',
      code,
      defaultCode: 'default.null.message',
      rejectedValue: '',
      arguments: {},
    })

  it('show the first message', () => {
    const { element, scope } = show('<p domain-errors="errors" domain-error></p>', {
      errors: [error('Pet.name.null'), error('Pet.name.long')],
    })
    // 'Pet.name.null' has no entry in TEXTS, so the default code supplies the message.
    expect(element.textContent).toBe('Please give a value')
    scope.errors = [error('Pet.name.long')]
    scope.$digest()
    expect(element.textContent).toBe('Too long')
    scope.errors = []
    scope.$digest()
    expect(element.textContent).toBe('')
  })
})

describe('the editor of a property', () => {
  const edit = (property: string, members: object = {}) => {
    const handles: Record<string, { edit(): void; view(): void; revert(): void }> = {}
    const removeEditor = vi.fn()
    const editor = {
      addEditor: (handle: never, name: string) => Object.assign(handles, { [name]: handle }),
      removeEditor,
    }
    const pet = new Pet({ $id: 'c', name: 'Rex', isTame: true })
    const shown = show(
      `<domain-editor-property domain="PetDomain" property="${property}" model="pet"
        editor="editor" edit-mode="false" edit-class="editing"></domain-editor-property>`,
      { pet, editor, ...members },
    )
    // The handle exists by now, because the digest in show has run the observer that starts the
    // editor and registers it.
    return { ...shown, pet, handle: handles[property], removeEditor }
  }

  // story is unset but has a null text, isTame picks the text for true, and legs is unset without
  // a null text, so it renders as nothing.
  it.each([
    ['name', 'Rex'],
    ['story', 'No story'],
    ['isTame', 'Yes'],
    ['legs', ''],
  ])('shows %s as "%s"', (property, text) => {
    expect(edit(property).element.textContent).toBe(text)
  })

  it('edits with the control that the constraint asks for, and can take the edit back', () => {
    const { element, scope, pet, handle, removeEditor } = edit('name')
    handle?.edit()
    // edit() has compiled the control, but its placeholder is filled in only by a digest.
    scope.$digest()
    const input = element.querySelector('input') as HTMLInputElement
    expect([input.placeholder, input.required, element.className]).toEqual([
      'Name of the pet',
      true,
      expect.stringContaining('editing'),
    ])
    input.value = 'Max'
    input.dispatchEvent(new Event('input'))
    expect(pet.name).toBe('Max')
    handle?.revert()
    handle?.view()
    scope.$digest()
    expect([element.textContent, element.className]).toEqual([
      'Rex',
      expect.not.stringContaining('editing'),
    ])
    // Destroying the outer scope reaches the isolate scope too, where the editor takes its handle
    // back from the group.
    scope.$destroy()
    expect(removeEditor).toHaveBeenCalledWith(handle, 'name')
  })

  it.each([
    ['story', 'textarea[rows="4"][maxlength="9"]'],
    ['legs', 'input[type="number"]'],
    ['vet', 'input[inputmode="tel"]'],
    ['isTame', 'input[type="checkbox"]'],
    ['mood', 'popover-select'],
  ])('edits %s with %s', (property, selector) => {
    const { element, scope, handle } = edit(property)
    handle?.edit()
    scope.$digest()
    expect(element.querySelector(selector)).not.toBeNull()
  })
})
