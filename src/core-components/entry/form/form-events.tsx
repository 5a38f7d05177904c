/*
 * Wraps the view of a form and hands it all props as they are, while it reports changes of isDirty
 * and isEditing to the owner. A value from triggerSave$ calls onSave, and a dirty form is reported
 * as begun work.
 */
import { type ComponentType, useEffect, useRef } from 'react'
import type { Observable } from 'rxjs'
import { useBegunWork, useFirstStream } from '~/core-components/helpers'

interface FormEvents {
  isDirty?: boolean
  isEditing?: boolean
  onSave?(): void
  triggerSave$?: Observable<unknown>
  onChangeIsDirty?(isDirty: boolean): void
  onEnterEdit?(): void
  onExitEdit?(): void
}

/** Tells the owner of a form how it stands, and saves when the owner's own button asks for it. */
export function FormEventsHOC<Props extends object>(View: ComponentType<Props>) {
  const Form = (props: Props & FormEvents) => {
    const { isDirty = false, isEditing = false } = props
    useFirstStream(props.triggerSave$, () => props.onSave?.())
    useBegunWork(isDirty)

    // Starts with the first props, so mounting alone reports nothing.
    const told = useRef({ isDirty, isEditing })
    useEffect(() => {
      const before = told.current
      // Noted before the callbacks run, so that a render which they cause doesn't report the same
      // change again. The effect has no dependency list and runs after every render, which makes
      // this comparison the only filter.
      told.current = { isDirty, isEditing }
      if (isDirty !== before.isDirty) props.onChangeIsDirty?.(isDirty)
      if (isEditing === before.isEditing) return
      if (isEditing) props.onEnterEdit?.()
      else props.onExitEdit?.()
    })
    return <View {...props} />
  }
  Form.displayName = `FormEvents(${View.displayName ?? View.name})`
  return Form
}
