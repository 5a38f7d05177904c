/*
 * Shows the create card in place and in a dialog, with a form that really validates and a save
 * that is only played. `View` draws the fields, `buildFormHOC` joins them to values and
 * constraints, and `CreateCardHOC` wraps the form in a card. `Card` then drives it from outside
 * through `mode` and a stream of resets.
 */
import { useState } from 'react'
import { type Observable, Subject } from 'rxjs'
import { FormField, INPUT_TYPES } from '~/core-components/entry/fields'
import { buildFormHOC, Form, type FormViewProps } from '~/core-components/entry/form'
import { ButtonState } from '~/core-components/enums'
import { CreateCardHOC } from '~/core-components/lists/create-card'
import { SvgIcons } from '~/core-components/marks/icons'
import type { Section } from '../section'

interface Values {
  name: string
  description: string
}

interface Own {
  isEditing?: boolean
  isSaving?: boolean
}

const View = ({
  internalModel,
  constraints,
  onChange,
  onSave,
  ...state
}: FormViewProps<Values> & Own) => (
  <Form onSubmit={onSave}>
    <FormField
      label="Name"
      isRequired
      value={internalModel.name}
      constraints={constraints.name}
      onChange={onChange.name}
      isEditing={state.isEditing}
      isSaving={state.isSaving}
    />
    <FormField
      label="Description"
      type={INPUT_TYPES.text_long}
      value={internalModel.description}
      constraints={constraints.description}
      onChange={onChange.description}
      isEditing={state.isEditing}
      isSaving={state.isSaving}
    />
  </Form>
)

/**
 * The constraints are declared per property and reach `View` under the same names, so a new field
 * needs an entry here and a `FormField` there.
 */
const ProjectForm = buildFormHOC<Values, Values, Partial<Values>, Own>(View, {
  fields: [
    { property: 'name', constraints: { nullable: false, max: 80 } },
    { property: 'description', constraints: { nullable: true, max: 500 } },
  ],
})

const ProjectCard = CreateCardHOC<Partial<Values>>(ProjectForm)

/** A server that takes its time, and refuses projects without a name. */
function Card({ isModal, label }: { isModal?: boolean; label: string }) {
  const [mode, setMode] = useState<ButtonState>(ButtonState.START)
  // Made once in the state's initializer, so the card keeps listening to the same subject however
  // often this component is drawn.
  const [resets$] = useState(() => new Subject<void>())
  // The answer comes after 1200 ms and the button returns to its start 3500 ms later, 4.7 seconds
  // in all. An empty or absent name counts as a failure.
  const save = ({ name }: Partial<Values>) => {
    setMode(ButtonState.WORKING)
    setTimeout(() => {
      setMode(name ? ButtonState.SUCCESS : ButtonState.ERROR)
      // Only a success resets the form; after a failure what was typed is not cleared from here.
      if (name) resets$.next()
      setTimeout(() => setMode(ButtonState.START), 3500)
    }, 1200)
  }
  return (
    <ProjectCard
      placeholderLabel={label}
      svgIcon={SvgIcons.Plus}
      isModal={isModal}
      modalHeaderLabel={label}
      mode={mode}
      onSave={save}
      triggerReset$={resets$ as Observable<unknown>}
    />
  )
}

export const section: Section = {
  name: 'Create card',
  group: 'Components',
  render: () => (
    <>
      <h3 className="Showcase__caption">In place. Saving without a name fails</h3>
      <div className="cards">
        <Card label="Create new project" />
      </div>
      <h3 className="Showcase__caption">In a dialog</h3>
      <div className="cards">
        <Card isModal label="Create new organization" />
      </div>
    </>
  ),
}
