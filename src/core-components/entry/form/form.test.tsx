/*
 * Tests forms through a drawn page: text is typed into the inputs, a save is asked for by
 * `triggerSave$` or a submit event, and spies show what the owner was told. Most cases share one
 * small form with a name and a description. Drawing it again with other properties stands for a
 * model that changes while the user edits. The last test covers a form written as a class, which
 * keeps its own state.
 */
import { Subject } from 'rxjs'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { FormField } from '~/core-components/entry/fields'
import { find, openPage, pass, send, type } from '~/core-components/test-components'
import { AbstractForm, buildFormHOC, Form, type FormViewProps } from '.'

const { draw } = openPage()

interface Milestone {
  id?: string
  name?: string
  description?: string
}
type Values = Pick<Milestone, 'name' | 'description'>

/**
 * The class `wrong` makes `hasError` visible to the tests, and submitting the element calls the
 * same `onSave` as the trigger does.
 */
const View = ({ internalModel, canEdit, onChange, hasError, onSave }: FormViewProps<Values>) => (
  <Form onSubmit={onSave} className={hasError.name ? 'wrong' : ''}>
    {(['name', 'description'] as const).map((name) => (
      <FormField
        key={name}
        label={name}
        className={name}
        value={internalModel[name]}
        constraints={{ nullable: false }}
        disabled={!canEdit[name]}
        isEditing
        onChange={onChange[name]}
      />
    ))}
  </Form>
)

/**
 * Only the name keeps its error in `hasError`. The description can be edited only while the model
 * has no id, as with a new record.
 */
const fields = [
  { property: 'name' as const, label: 'projects.properties.name.label' as const, useError: true },
  { property: 'description' as const, canEdit: (model?: Milestone | null) => !model?.id },
]
const MilestoneForm = buildFormHOC<Values, Milestone>(View, { fields })

/**
 * The trigger is shared by all drawings, since a form hears only the first stream it was given.
 */
const owner = {
  onSave: vi.fn(),
  onCancel: vi.fn(),
  onChangeIsDirty: vi.fn(),
  triggerSave$: new Subject<void>(),
}
/**
 * Saving is asynchronous, so the spies are looked at only after the waiting steps have had time to
 * run.
 */
const save = async () => {
  owner.triggerSave$.next()
  await pass()
}
/**
 * `props` comes last and can replace what the owner gives. A second call updates the form already
 * drawn instead of starting another, which the tests of changing models rely on.
 */
const show = (model?: Milestone, props: object = {}) =>
  draw(<MilestoneForm isEditing model={model} {...owner} {...props} />)
const shown = (name: string) => (find(`.${name} input`) as HTMLInputElement).value

// The spies are shared, so calls from one test would otherwise count in the next.
beforeEach(() => void vi.clearAllMocks())

describe('a form', () => {
  it('saves only what differs from its model, and cancels when nothing does', async () => {
    await show({ name: 'A', description: 'B' })
    await type('.name input', 'AX')
    await type('.name input', 'AXY')
    await save()
    expect(owner.onSave).toHaveBeenCalledExactlyOnceWith({ name: 'AXY' })
    await type('.name input', 'A')
    // The second text typed left the form dirty, so it was not reported again. Typing "A" brings
    // back the model's value and ends the change.
    expect(owner.onChangeIsDirty.mock.calls).toEqual([[true], [false]])
    await save()
    expect(owner.onSave).toHaveBeenCalledOnce()
    expect(owner.onCancel).toHaveBeenCalledOnce()
  })

  it('sends of a new record an emptied field, and not an untouched one', async () => {
    // Without a model both fields start as null. The emptied description holds '' and so differs
    // from null, while the untouched name does not.
    await show()
    await type('.description input', 'B')
    await type('.description input', '')
    const submit = new Event('submit', { bubbles: true, cancelable: true })
    await send('form', submit)
    // Without this the browser would submit the form itself and load a page.
    expect(submit.defaultPrevented).toBe(true)
    expect(owner.onSave).toHaveBeenCalledExactlyOnceWith({ description: '' })
  })

  it('keeps what was typed when its model changes, and follows it elsewhere', async () => {
    await show({ name: 'A', description: 'B' })
    await type('.name input', 'Mine')
    await show({ name: 'Theirs', description: 'New' })
    // The name differs from its model and keeps the typed text. The description was untouched and
    // takes the new value.
    expect([shown('name'), shown('description')]).toEqual(['Mine', 'New'])
    // Now the model has caught up with the typed name, so nothing differs and the save sends
    // nothing.
    await show({ name: 'Mine', description: 'New' })
    await save()
    expect(owner.onSave).not.toHaveBeenCalled()
  })

  it('does not write an old value over a newer one after the user took a change back', async () => {
    await show({ name: 'A', description: 'B' })
    await type('.name input', 'AX')
    // Back at "A" the field equals its model again and counts as untouched, so it follows the next
    // model to "Theirs".
    await type('.name input', 'A')
    await show({ name: 'Theirs', description: 'B' })
    expect(shown('name')).toBe('Theirs')
    await type('.description input', 'BX')
    await save()
    expect(owner.onSave).toHaveBeenCalledExactlyOnceWith({ description: 'BX' })
  })

  it.each([
    ['the user keeps', 'mine', [[{ name: 'Mine' }]]],
    ['the user lets go', 'theirs', []],
  ] as const)(
    'asks before it saves over what others have saved, which %s',
    async (_, side, saved) => {
      // One side is returned for the one conflict expected; the answers are matched to the
      // conflicts by position.
      const settleConflicts = vi.fn(async () => [side])
      const live = {
        refresh: async () => ({ name: 'Theirs', description: 'New' }),
        settleConflicts,
        onGiveWay: vi.fn(),
      }
      await show({ name: 'A', description: 'B' }, { live })
      await type('.name input', 'Mine')
      await save()
      // The name began as "A", the user made it "Mine" and others "Theirs". After the answer the
      // record is read once more, but the same values raise no second question: "Theirs" is now
      // the base of the user's change, or the value itself.
      expect(settleConflicts).toHaveBeenCalledExactlyOnceWith([
        expect.objectContaining({
          label: 'projects.properties.name.label',
          mine: ['Mine'],
          theirs: ['Theirs'],
        }),
      ])
      expect(owner.onSave.mock.calls).toEqual(saved)
      expect(live.onGiveWay).toHaveBeenCalledTimes(saved.length ? 0 : 1)
      // Nobody typed in the description, so it follows the refreshed model whichever side was
      // chosen for the name.
      expect(shown('description')).toBe('New')
    },
  )

  it('asks nobody about what it has saved itself, though no reply came', async () => {
    const refresh = vi.fn(async () => ({ name: 'A', description: 'B' }))
    const live = { refresh, settleConflicts: vi.fn(), onGiveWay: vi.fn() }
    await show({ name: 'A', description: 'B' }, { live })
    await type('.name input', 'First')
    await save()
    // The record now holds "First", which differs from the "A" the user began with. It was noted
    // as sent, so it becomes the new base and "Second" is saved without a question.
    refresh.mockResolvedValue({ name: 'First', description: 'B' })
    await type('.name input', 'Second')
    await save()
    expect(owner.onSave.mock.calls).toEqual([[{ name: 'First' }], [{ name: 'Second' }]])
    expect(live.settleConflicts).not.toHaveBeenCalled()
  })

  it('takes fields that make up one value as one', async () => {
    const label = 'assets.properties.coordinates.label'
    // Both fields get the same `partOf`, which makes them one group for following the model and
    // for conflicts.
    const Place = buildFormHOC<Values, Milestone>(View, {
      fields: fields.map(({ property }) => ({ property, partOf: label })),
    })
    const settleConflicts = vi.fn(async () => undefined)
    // A refresh that brings null leaves the model as it was last drawn.
    const live = { refresh: async () => null, settleConflicts, onGiveWay: vi.fn() }
    const open = (model: Milestone) =>
      draw(<Place isEditing model={model} {...owner} live={live} />)
    await open({ name: '1', description: '2' })
    await type('.name input', '3')
    await open({ name: '1', description: '5' })
    // The description itself was not typed in, but the name of its group was, so the pair stays
    // "3" and "2" instead of mixing in the "5".
    expect(shown('description')).toBe('2')
    await save()
    expect(settleConflicts.mock.calls).toEqual([
      [[expect.objectContaining({ label, mine: ['3', '2'], theirs: ['1', '5'] })]],
    ])
    // An undefined answer means that the user would rather go on editing, so the save stops.
    expect(owner.onSave).not.toHaveBeenCalled()
  })

  it('starts anew when editing begins or ends', async () => {
    await show({ name: 'A' })
    await type('.name input', '')
    // The field does not accept an empty text, because its constraints say `nullable: false`.
    expect(find('form').className).toBe('wrong')
    const told = { onEnterEdit: vi.fn(), onExitEdit: vi.fn() }
    await show({ name: 'A' }, { isEditing: false, ...told })
    expect(find('form').className).toBe('')
    await show({ name: 'A' }, told)
    expect(told.onExitEdit).toHaveBeenCalledBefore(told.onEnterEdit)
    // The emptied name was dropped with the former edit, so nothing differs from the model.
    await save()
    expect(owner.onSave).not.toHaveBeenCalled()
  })

  it('asks again what may be edited when its model is another one', async () => {
    const isDisabled = () => (find('.description input') as HTMLInputElement).disabled
    await show()
    expect(isDisabled()).toBe(false)
    await show({ id: 'm1' })
    expect(isDisabled()).toBe(true)
  })

  it('lets its description say how values are read, written and sent', async () => {
    const Placed = buildFormHOC<Values, { title: string }, object>(View, {
      fields: [
        {
          property: 'name',
          // The field is called `name` in the form but reads and writes `title`. From "A" typed
          // over with "B" come the changes `{ title: 'B' }`, to which `serializeModel` adds the
          // former title.
          getValue: (model) => model?.title,
          setValue: (changes, _name, value) => Object.assign(changes, { title: value }),
        },
      ],
      serializeModel: (changes, model) => ({ ...changes, was: model?.title }),
    })
    await draw(<Placed isEditing model={{ title: 'A' }} {...owner} />)
    await type('.name input', 'B')
    await save()
    expect(owner.onSave).toHaveBeenCalledExactlyOnceWith({ title: 'B', was: 'A' })
  })
})

interface SignInState {
  email: string
  isEmailChanging: boolean
}

class SignIn extends AbstractForm<{ onSave(record: object): void }, SignInState> {
  override state = { email: '', isEmailChanging: false }
  /**
   * The flag that `handleValueChange` is given by name decides whether there is anything to save.
   */
  isDirty = () => this.state.isEmailChanging
  override serializeModel = () => ({ email: this.state.email })
  override render = () => (
    <Form onSubmit={this.handleSubmit}>
      <FormField
        label="Email"
        isEditing
        onChange={(event) => this.handleValueChange(event, 'email', 'isEmailChanging')}
      />
    </Form>
  )
}

it('a form written by hand saves what its state says', async () => {
  await draw(<SignIn onSave={owner.onSave} />)
  // Nothing was typed yet, so this submit must not reach `onSave`.
  await send('form', new Event('submit', { bubbles: true }))
  expect(owner.onSave).not.toHaveBeenCalled()
  await type('input', 'ann@example.com')
  await send('form', new Event('submit', { bubbles: true }))
  expect(owner.onSave).toHaveBeenCalledExactlyOnceWith({ email: 'ann@example.com' })
})
