/*
 * Draws a form built from a list of three fields, a text, a number and an input of its own, and
 * follows it through saves, drafts, refusals and locks. Saves are asked for through triggerSave$,
 * as a button outside the form would do. The page and the mocks are shared by the tests, so each
 * draws under its own key to start with a fresh form.
 */
import { Subject } from 'rxjs'
import { describe, expect, it, vi } from 'vitest'
import { click, find, openPage, pass, settle, type } from '~/core-components/test-components'
import { buildFieldsForm, type FormInputProps } from './fields-form'

interface Person {
  id: string
  name: string
}

interface Mast {
  name: string
  isLocked?: boolean
  keeper?: Person | null
}

/**
 * Stands for a choice among records: it shows the name of the chosen one, and a press takes the
 * choice away.
 */
const KeeperInput = ({ label, value, onChange }: FormInputProps<Person>) => (
  <button type="button" onClick={() => onChange({ target: { value: null, isValid: true } })}>
    {label}: {value?.name ?? 'nobody'}
  </button>
)

const Form = buildFieldsForm({
  name: {
    label: 'projects.properties.name.label',
    constraints: { nullable: false },
    // The model may be missing, as for a new record, and the name can then be edited.
    canEdit: (mast?: Mast | null) => !mast?.isLocked,
  },
  height: { label: 'default.new.label', type: 'number' },
  keeper: { label: 'organizations.properties.poc.label', input: KeeperInput },
})
const { draw } = openPage()
const triggerSave$ = new Subject<void>()
const onSave = vi.fn<(changes: { name?: string; height?: number; keeper?: Person }) => void>()
const onDraft = vi.fn()

const north = { name: 'North', keeper: { id: 'u1', name: 'Ann' } }
/**
 * The name is the key, so a model with another name mounts a new form instead of updating the old
 * one.
 */
const show = (model: Mast, draft?: object) =>
  draw(<Form key={model.name} isEditing {...{ model, draft, triggerSave$, onSave, onDraft }} />)
/**
 * The keeper is drawn as a button, so position 0 is the name and 1 the height.
 */
const field = (position: number) => document.querySelectorAll('input')[position] as HTMLInputElement

it('shows its fields by what they are, and goes on with what was typed before', async () => {
  await show(north)
  expect(find('form').textContent).toBe('Project nameNewPoint of Contact: Ann')
  await type('input', 'South')
  await click('form button')
  triggerSave$.next()
  await pass()
  // Only what differs from the model is sent: the untouched height is left out, and a keeper taken
  // away is sent as null.
  expect(onSave).toHaveBeenCalledExactlyOnceWith({ name: 'South', keeper: null })

  // The last draft that the form reported goes into a new form, where the typed "South" wins over
  // the model's new name.
  await show({ ...north, name: 'Now renamed' }, onDraft.mock.lastCall?.[0])
  expect(field(0).value).toBe('South')
  expect(find('form button').textContent).toBe('Point of Contact: nobody')
})

describe('after a refused save', () => {
  /** Messages follow at most every 300 ms. */
  const getErrors = async () => {
    await pass(300)
    // Each is read out with the field that is gone to, and not a second time by itself.
    expect(document.querySelector('[role=alert]')).toBeNull()
    const errors = document.querySelectorAll('.FormField__input_error')
    return [...errors].map(({ textContent }) => textContent)
  }

  it('goes to the field that still needs a value, also where nothing was entered yet', async () => {
    await draw(<Form key="new" isEditing triggerSave$={triggerSave$} />)
    // The name is required and empty from the start, but nothing is said before a save is tried.
    expect(await getErrors()).toEqual([])
    await settle(() => triggerSave$.next())
    expect(await getErrors()).toEqual(['This cannot be blank'])
    expect(document.activeElement).toBe(field(0))
    await type('input', 'East')
    expect(await getErrors()).toEqual([])
  })

  it('tells what the server says of a field, until that is changed', async () => {
    const named = { field: 'height', code: 'default.invalid.max.message', arguments: { max: 9 } }
    const failure = { status: 400, response: { fieldErrors: [named] } }
    // Drawing first with true and then with false plays a save that runs and then ends with this
    // failure.
    const fail = (isSaving: boolean) =>
      draw(<Form key="high" isEditing model={north} {...{ isSaving, failure }} />)
    await fail(true)
    expect(await getErrors()).toEqual(['This cannot exceed 9'])
    await fail(false)
    await pass(300)
    expect(document.activeElement).toBe(field(1))
    await type('input[type=number]', '8')
    // Any change drops the server's message, as only the server could judge the new value.
    expect(await getErrors()).toEqual([])
  })
})

it('locks the fields that its record does not let be changed', async () => {
  await show({ name: 'Old', isLocked: true })
  // Only the name has a canEdit rule, so the height stays open on a locked record.
  expect([field(0).disabled, field(1).disabled]).toEqual([true, false])
})
