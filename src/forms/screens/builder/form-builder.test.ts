/*
 * Runs the form builder as compiled directives in a page and drives it as its surroundings do:
 * through the bound api, by clicks and keys on the cards, and by versions that others have saved.
 * The form and the services that store it are doubles, so a test reads what would be stored from
 * the arguments of `createForm` or `updateForm`. A test first sets the answers of the doubles,
 * then shows a form, waits for its cards and acts. Page and scope are made anew for each test.
 */
import angular from 'angular'
import { of } from 'rxjs'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { settleConflicts } from '~/core-components/entry/conflicts'
import { pageComponentsModule } from '~/core-components/page-components'
import { rest, startKit, startLegacy, until } from '~/core-components/test-legacy'
import { generateOptions } from '~/forms/fields/field-options'
import type { FormField } from '~/forms/fields/form-field'
import { screens } from '~/forms/screens'
import { componentBridgeModule } from '~/platform/component-bridge'
import type { BuilderApi, Form } from './builder-api'

// Only `settleConflicts` is replaced, so that a test can answer in the member's place; the
// module's other exports stay real.
vi.mock('~/core-components/entry/conflicts', async (load) => ({
  ...(await load<object>()),
  settleConflicts: vi.fn(),
}))

/**
 * Counts on through all tests and is never reset, so no two forms or generated keys share an id.
 */
let nextId = 0
const createForm = vi.fn()
const updateForm = vi.fn()
const checkboxConfirm = vi.fn()
const showMessageSync = vi.fn()

/** As an entity is: its edits show until they are reverted or stored. */
function buildForm(stored: { title?: string } = {}, version?: () => Promise<unknown>) {
  // The methods below read `form` and not `this`, so they see the title as it is at the call,
  // however they are called.
  const form = {
    $id: `form ${++nextId}`,
    title: stored.title,
    description: undefined,
    currentVersion: version && 'v1',
    // A loader of versions makes the form a stored one; without it the form counts as new.
    $isPersisted: () => Boolean(version),
    $isGone: () => false,
    // Saving does not touch `stored`, so a form with a changed title stays dirty here until it is
    // reverted.
    $isDirty: () => form.title !== stored.title,
    $revert: () => {
      form.title = stored.title
    },
    $validate: () => Boolean(form.title),
    $setLink: () => {},
    $hasErrors: () => !form.title,
    isEmpty: () => !form.title,
    $class: { $$services: { connection: { online: false } } },
    $$values: {
      $conflicts: () => [],
      // Keeps the title of the moment and returns a function that puts it back. So the form can be
      // reverted after a failed save and still be sent again with the title it had.
      $holdEdits: () => {
        const { title } = form
        return () => {
          form.title = title
        }
      },
    },
    // A promise of `$q` brings about a digest when it settles; after a plain one the page would
    // not be drawn anew by itself.
    getCurrentVersion: () => get('$q').resolve(version?.() ?? null),
  }
  return form as never as Form
}

startKit()
const { get } = startLegacy([pageComponentsModule, componentBridgeModule, screens], {
  FormDomain: { createForm, updateForm, $factory: { create: () => buildForm() } },
  FirebaseUtil: {
    generateKey: () => `key ${++nextId}`,
    firebaseRef: () => ({ observe: () => of({ val: () => true }) }),
  },
  $popup: { checkboxConfirm },
  $toast: { showMessageSync },
} as never)

/**
 * A complete question whose `version` is its id at first. A test passes another one, such as `a2`,
 * for a question that was saved elsewhere.
 */
const field = (id: string, more: Partial<FormField> = {}): FormField => ({
  id,
  title: `Question ${id}`,
  description: '',
  type: 'text_short',
  options: generateOptions('text_short'),
  version: id,
  ...more,
})

/**
 * Each call returns a fresh copy, so an edit can't leak into what is loaded next. The id equals
 * the `currentVersion` of `buildForm`, so the builder sees no newer version to follow.
 */
const load = (...fields: FormField[]) =>
  vi.fn(async () => ({ id: 'v1', fields: structuredClone(fields) }))

let page: HTMLElement
let scope: angular.IScope
let api: BuilderApi

/**
 * Throws when the element is missing, as a wrong selector would otherwise look like a click
 * without effect.
 */
const press = (target: Element | null | undefined) => {
  if (!target) throw new Error('There is nothing to press')
  target.dispatchEvent(new MouseEvent('click', { bubbles: true }))
}
const cards = () => [...page.querySelectorAll('form-field-builder')]
const names = () =>
  cards().map((card) => card.querySelector('.FieldCard__name')?.textContent?.trim())
const openCards = () => page.querySelectorAll('.FieldCard_open').length
/**
 * AngularJS reads an input on its `input` event, so the value alone would not reach the model. A
 * missing input makes `Object.assign` throw.
 */
const write = (input: Element | null | undefined, value: string) => {
  Object.assign(input as HTMLInputElement, { value })
  input?.dispatchEvent(new Event('input', { bubbles: true }))
}
/**
 * The inputs come up some time after the click, so nothing can be written before this has
 * resolved.
 */
const openCard = async (index: number) => {
  press(cards()[index]?.querySelector('.FieldCard__toggle'))
  await until(() => expect(cards()[index]?.querySelector('.FieldCard__body input')).toBeTruthy())
  return cards()[index] as Element
}
/** Opens the builder on a form, once its cards are there. */
const show = async (form: Form, count: number) => {
  // The call comes from outside AngularJS, so the test starts the digest. `count` is the number of
  // cards with a name, without the deleted questions.
  api.setForm(form)
  scope.$digest()
  await until(() => expect(names().filter(Boolean)).toHaveLength(count))
}

beforeEach(() => {
  // Also drops answers that were queued with `Once` and not used, which would reach the next test.
  // Afterwards the doubles return `undefined` until a test says otherwise.
  vi.resetAllMocks()
  // Has to follow the reset, which would undo it. Several tests provoke warnings and errors on
  // purpose.
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue()
  const values = { form: null, api: {} as BuilderApi }
  scope = Object.assign(get('$rootScope').$new(true), values)
  page = document.body.appendChild(document.createElement('div'))
  page.innerHTML = '<form-builder model="form" builder-api="api"></form-builder>'
  get('$compile')(page)(scope)
  scope.$digest()
  // The builder defines its methods on the very object that was bound, so this one is ready for
  // use now.
  api = values.api
  // Vitest runs the returned function after the test. Some tests have destroyed the scope by then;
  // a second `$destroy` does nothing.
  return () => {
    scope.$destroy()
    page.remove()
  }
})

describe('a stored form', () => {
  // A promise that never settles, a rejection, and no version although the form names one, which
  // the builder takes for a failure. In each case `saved` stays null, so nothing counts as changed
  // and `save` throws before it validates.
  it.each([
    ['are on their way', () => new Promise(() => {})],
    ['could not be loaded', () => Promise.reject(new Error('refused'))],
    ['are missing', async () => null],
  ])('is neither changed nor stored while its questions %s', async (_name, version) => {
    api.setForm(buildForm({ title: 'Roof' }, version))
    scope.$digest()
    await rest()
    expect(api.isDirty()).toBe(false)
    await expect(api.save()).rejects.toThrow('not there yet')
    expect(updateForm).not.toHaveBeenCalled()
  })

  it('takes in what others save, beside what is edited here', async () => {
    const version = load(field('a'), field('b'), field('c'))
    const form = buildForm({ title: 'Roof' }, version)
    await show(form, 3)
    const saveElsewhere = (...fields: FormField[]) => {
      // The builder follows when this differs from the id it holds. After the one call of the
      // first load it becomes `v2`.
      form.currentVersion = `v${version.mock.calls.length + 1}`
      version.mockResolvedValue({ id: form.currentVersion, fields })
      scope.$digest()
    }
    saveElsewhere(field('a'), field('b'), field('c'), field('d'))
    await until(() => expect(names()).toHaveLength(4))
    expect(api.isDirty()).toBe(false)

    write((await openCard(1)).querySelector('.FieldCard__body input'), 'Mine')
    // Elsewhere `a` is renamed, `e` put in and `c` deleted, while here only `b` is edited. No
    // question is changed on both sides, so all of it fits into one list.
    saveElsewhere(
      field('a', { title: 'Theirs', version: 'a2' }),
      field('e'),
      field('b'),
      field('d'),
    )
    await until(() => expect(names()[0]).toBe('Text: Theirs'))
    updateForm.mockResolvedValueOnce(null)
    expect(await api.save()).toBe('saved')
    const sent: FormField[] = updateForm.mock.lastCall?.[1]
    expect(sent.map(({ title }) => title)).toEqual(['Theirs', 'Question e', 'Mine', 'Question d'])

    // The save comes back as a version, with the stamps of the server.
    write(cards()[2]?.querySelector('.FieldCard__body input'), 'Mine and more')
    saveElsewhere(...sent.map((it) => ({ ...it, version: 'new' })))
    // Gives the builder time to take the version in. The text written after the save is not part
    // of that version and has to outlive it.
    await rest()
    updateForm.mockResolvedValueOnce(null)
    expect(await api.save()).toBe('saved')
    expect(updateForm.mock.lastCall?.[1][2].title).toBe('Mine and more')
  })

  it('asks anew when others have saved while its member was asked', async () => {
    const version = load(field('a'), field('b'))
    const form = buildForm({ title: 'Roof' }, version)
    await show(form, 2)
    const saveElsewhere = (id: string, ...titles: [string, string]) => {
      // No digest follows, unlike in the test above, so the builder does not know of `v2` yet when
      // the save begins.
      form.currentVersion = id
      const [a, b] = titles
      version.mockResolvedValue({
        id,
        fields: [field('a', { title: a }), field('b', { title: b })],
      })
    }
    write((await openCard(0)).querySelector('.FieldCard__body input'), 'Mine')
    saveElsewhere('v2', 'Theirs', 'Question b')
    vi.mocked(settleConflicts)
      .mockResolvedValue(['mine'])
      .mockImplementationOnce(async () => {
        // Comes in between the question and the answer, so the save finds one more version and has
        // to settle again.
        saveElsewhere('v3', 'Theirs', 'Latest')
        return ['mine']
      })
    expect(await api.save()).toBe('saved')
    const sent: FormField[] = updateForm.mock.lastCall?.[1]
    expect(sent.map(({ title }) => title)).toEqual(['Mine', 'Latest'])
    // After the answer `v2` is the base. In `v3` the question `a` is the same as there, so only
    // `b` has changed elsewhere, and it is taken over without asking.
    expect(settleConflicts).toHaveBeenCalledOnce()
  })

  it('is stored when something differs, with what was there when it was sent', async () => {
    // `b` is deleted and has no card, so one card is awaited for two questions.
    const form = buildForm({ title: 'Roof' }, load(field('a'), field('b', { legacy: true })))
    await show(form, 1)
    expect(await api.save()).toBe('no-changes')

    const card = await openCard(0)
    const title = card.querySelector('.FieldCard__body input')
    write(title, 'First')
    let finish = () => {}
    // Stays open until `finish` is called, so that the test can write while the save is on its
    // way.
    updateForm.mockReturnValueOnce(
      new Promise<void>((resolve) => {
        finish = resolve
      }),
    )
    const saving = api.save()
    await until(() => expect(updateForm).toHaveBeenCalledOnce())
    // The save works on a copy made at the press, so this text must not get into it, yet must
    // count as unsaved afterwards.
    write(title, 'First and second')
    finish()
    expect(await saving).toBe('saved')
    expect(updateForm.mock.lastCall?.[1][0].title).toBe('First')
    expect(api.isDirty()).toBe(true)
    // The member is still at the form, so the error goes to the caller of `save`, and the edits
    // stay as they are.
    updateForm.mockRejectedValueOnce(new Error('refused'))
    await expect(api.save()).rejects.toThrow('refused')
    expect(api.isDirty()).toBe(true)
    write(title, '')
    expect(await api.save()).toBe('validation-failed')
    // Marks are set after a delay, in which an opened card gets its inputs, so the focus has to be
    // awaited.
    await until(() => expect(document.activeElement).toBe(title))
    expect(title?.closest('label')?.textContent).toContain('This cannot be blank')
    // The blank title was stopped before anything went out: the two calls are the finished save
    // and the refused one.
    expect(updateForm).toHaveBeenCalledTimes(2)
  })

  it.each([
    ['another form', (other: Form) => api.setForm(other)],
    ['another page', () => scope.$destroy()],
  ])('is stored as it stood at the press, also for whoever has gone to %s', async (_to, leave) => {
    const form = buildForm({ title: 'Roof' }, load(field('a'), field('b')))
    await show(form, 2)
    const title = (await openCard(0)).querySelector('.FieldCard__body input')
    write(title, 'First')
    form.title = 'Cellar'
    const sent: unknown[] = []
    updateForm.mockImplementation(async ({ title }: Form, fields: unknown) => {
      // `push` returns the new length, so the first call is noted and refused, and later ones
      // succeed.
      if (sent.push([title, fields]) === 1) throw new Error('no reply')
    })
    const saving = api.save()
    // Right after the press all that was entered is on its way, so leaving would lose nothing. The
    // next two changes are not part of the save.
    expect(api.isDirty()).toBe(false)
    write(title, 'Second')
    form.title = 'Attic'
    expect(api.isDirty()).toBe(true)
    leave(buildForm({ title: 'Porch' }, load(field('c'))))
    // Nobody was asked whether it may go.
    await until(() => expect(showMessageSync).toHaveBeenCalledOnce())
    // All messages are cleared away.
    showMessageSync.mock.lastCall?.[3].toastOptions.onClose()
    // Closing the message is no decision, so it comes up again.
    await until(() => expect(showMessageSync).toHaveBeenCalledTimes(2))
    // While the retry is open, the shared form shows its stored title; taking the edit up puts
    // `Cellar` back before the second try.
    expect(form.title).toBe('Roof')
    showMessageSync.mock.lastCall?.[3].action.handler()
    expect(await saving).toBe('saved')
    const fields = [expect.objectContaining({ title: 'First' }), field('b')]
    // Both tries carry the entries of the press; `Second` and `Attic` are in neither.
    expect(sent).toEqual([
      ['Cellar', fields],
      ['Cellar', fields],
    ])
  })

  it('says that it was deleted meanwhile', async () => {
    const form = buildForm({ title: 'Roof' }, load(field('a')))
    await show(form, 1)
    // The title is changed as well, to show that a deleted form is told apart before anything is
    // compared or sent.
    Object.assign(form, { title: 'Cellar', $isGone: () => true })
    expect(await api.save()).toBe('gone')
    expect(updateForm).not.toHaveBeenCalled()
  })

  it('gets its text back however the builder leaves it', async () => {
    // The first two let go of the form by `release`, while `cancel` reverts it itself and loads
    // again. Destroying the scope has to be last, as no further form could be shown after it.
    const ways: (() => void)[] = [
      () => api.createForm(),
      () => api.setForm(null),
      () => api.cancel(),
      () => scope.$destroy(),
    ]
    for (const leave of ways) {
      const form = buildForm({ title: 'Roof' }, load(field('a')))
      await show(form, 1)
      form.title = 'Cellar'
      leave()
      expect(form.title).toBe('Roof')
    }
  })
})

describe('a new form', () => {
  it('is empty until something is entered', async () => {
    api.createForm()
    scope.$digest()
    // A new form is dirty from the start because it is stored nowhere, yet empty while its one
    // question is as it was generated, apart from the id.
    expect([api.isDirty(), api.isEmptyModel()]).toEqual([true, true])
    api.addField()
    // A second question ends that, even with nothing written in it.
    expect(api.isEmptyModel()).toBe(false)
    scope.$digest()
    // `addField` closes the other cards first, so only the new one is open.
    await until(() => expect(openCards()).toBe(1))
  })

  it('is made once, and goes on with what was entered meanwhile', async () => {
    api.createForm()
    scope.$digest()
    await until(() => expect(openCards()).toBe(1))
    const form = api.getForm() as Form
    form.title = 'Roof'
    const question = page.querySelector('.FieldCard__body input')
    write(question, 'Wet?')
    // Changes the text while the form is being created, after the copy for the save was made.
    createForm.mockImplementationOnce(async () => write(question, 'Wet or dry?'))
    // The second save starts when the first has ended. It finds the later text and must update the
    // form, not create another.
    expect([await api.save(), await api.save()]).toEqual(['saved', 'saved'])
    expect([createForm.mock.calls.length, updateForm.mock.calls.length]).toEqual([1, 1])
    expect(createForm.mock.lastCall?.[1]).toMatchObject([{ title: 'Wet?' }])
    expect(updateForm.mock.lastCall?.[1]).toMatchObject([{ title: 'Wet or dry?' }])
  })
})

describe('a card', () => {
  const items = [
    { id: 0, label: 'Dry' },
    { id: 1, label: 'Wet' },
  ]
  // `next` is the id of the next new item, so it lies above the ids in use, 0 and 1.
  const list = field('l', {
    type: 'list',
    options: { ...generateOptions('list'), items, next: 2 },
  })
  const inputs = () => [...page.querySelectorAll<HTMLInputElement>('.FieldCard__list input')]
  const labels = () => inputs().map(({ value }) => value)
  // The pause lets the list be drawn and the focus move before a test looks.
  const key = async (index: number, name: string) => {
    inputs()[index]?.dispatchEvent(new KeyboardEvent('keydown', { key: name, bubbles: true }))
    await rest(5)
  }
  // Gives -1 when none of the items has the focus.
  const focused = () => inputs().indexOf(document.activeElement as HTMLInputElement)

  it('closes when another one opens', async () => {
    await show(buildForm({ title: 'Roof' }, load(field('a'), list)), 2)
    expect(names()).toEqual(['Text: Question a', 'List: Question l'])
    await openCard(0)
    await openCard(1)
    await until(() => expect(openCards()).toBe(1))
  })

  it('of a list is written by the keyboard alone, and loses its empty items when it closes', async () => {
    await show(buildForm({ title: 'Roof' }, load(list)), 1)
    const card = await openCard(0)
    await key(0, 'Enter')
    expect([labels(), focused()]).toEqual([['Dry', '', 'Wet'], 1])
    // Down on the last item adds one behind it, where at any other it only moves the focus.
    await key(2, 'ArrowDown')
    expect([labels(), focused()]).toEqual([['Dry', '', 'Wet', ''], 3])
    // Only an empty item goes with the key. The focus was at 3, and the last place is now 2.
    await key(3, 'Delete')
    expect([labels(), focused()]).toEqual([['Dry', '', 'Wet'], 2])
    await key(1, 'Delete')
    expect([labels(), focused()]).toEqual([['Dry', 'Wet'], 1])
    // `Wet` is not empty, so Backspace leaves the item alone, and the focus goes up from 1 to 0.
    await key(1, 'Backspace')
    await key(1, 'ArrowUp')
    expect([labels(), focused()]).toEqual([['Dry', 'Wet'], 0])
    for (const input of inputs()) write(input, '')
    await key(1, 'Backspace')
    // Takes away the last item, whereupon the open card adds an empty one to type into.
    await key(0, 'Backspace')
    expect([labels(), focused()]).toEqual([[''], 0])

    press(card.querySelector('.FieldCard__toggle'))
    updateForm.mockResolvedValueOnce(null)
    await api.save()
    // Enter, Down and the refilled list used the ids 2, 3 and 4, so `next` is 5. Closing dropped
    // the empty item, and a closed card is not refilled.
    expect(updateForm.mock.lastCall?.[1][0].options).toMatchObject({ items: [], next: 5 })
  })

  it('of an old question for links keeps what is ticked, however it closes', async () => {
    const options = generateOptions('reference_link')
    const links = field('r', { type: 'reference_link', options })
    await show(buildForm({ title: 'Roof' }, load(links)), 1)
    // The type is not among the offered ones, so it has no label and nothing stands before the
    // colon.
    expect(names()).toEqual([': Question r'])
    const card = await openCard(0)
    for (const box of [...card.querySelectorAll('[type=checkbox]')].slice(0, 2)) press(box)
    // Closes the open card from outside, without its toggle.
    api.addField()
    scope.$digest()
    // The new question needs a title, or the check would stop the save.
    write(cards()[1]?.querySelector('.FieldCard__body input'), 'More')
    updateForm.mockResolvedValueOnce(null)
    await api.save()
    // The boxes ticked are Contacts and Teams; `onTick` stores them in the reverse of the order
    // shown.
    expect(updateForm.mock.lastCall?.[1][0].options.domainCollections).toEqual([
      { collection: 'teams' },
      { collection: 'personnel' },
    ])
  })

  it('has its options back when its type is changed and changed back', async () => {
    await show(buildForm({ title: 'Roof' }, load(list)), 1)
    const card = await openCard(0)
    const fieldCard = angular.element(card).controller('formFieldBuilder')
    fieldCard.type = 'scale'
    scope.$digest()
    expect(api.isDirty()).toBe(true)
    fieldCard.type = 'list'
    // The card kept the options of the list under its type and puts the same object back, so
    // nothing differs from what is stored.
    expect(api.isDirty()).toBe(false)
  })

  // Without an answer both cards stay. With `option` the question is removed; without it, it is
  // retired: it stays in the list but loses its card.
  it.each([
    [undefined, 2, false],
    [{ confirm: true, option: true }, 1, true],
    [{ confirm: true, option: false }, 1, true],
  ])('of a stored question asks before it goes; %j leaves %d', async (answer, count, isDirty) => {
    checkboxConfirm.mockResolvedValueOnce(answer)
    await show(buildForm({ title: 'Roof' }, load(field('a'), list)), 2)
    const card = await openCard(0)
    // Before a deletion the title is left blank, which would fail the check if the question stayed
    // as edited. Otherwise the text is the stored one, so nothing changes.
    write(card.querySelector('.FieldCard__body input'), answer ? '' : 'Question a')
    press(card.querySelector('[title=Delete]'))
    await rest()
    scope.$digest()
    expect([cards().length, api.isDirty()]).toEqual([count, isDirty])
    // What was only begun must not stand between the answers and their question.
    await api.save()
    if (answer) {
      const [first] = updateForm.mock.lastCall?.[1] ?? []
      // Removed, it leaves the list as the first question. Retired, it keeps its place and goes
      // out as it was stored, so the blank title is gone.
      expect(first).toEqual(answer.option ? list : { ...field('a'), legacy: true })
    }
  })
})
