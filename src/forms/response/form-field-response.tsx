/*
 * Draws a question's title and, beside it, the component that the registry names for its type, to
 * edit the answer or to read it. An id made here ties the two together.
 */
import { clsx } from 'clsx'
import { memo, useId } from 'react'
import { renderComponentIfDefined } from '~/forms/form-components'
import type { FieldEditProps } from './field-props'
import { EditFields, ViewFields } from './field-registry'
import './form-response.css'

/**
 * memo compares these props by identity, so an onChange made anew on each render would draw every
 * question again. labelId is left out because the component makes it.
 */
interface FormFieldResponseProps extends Omit<FieldEditProps, 'labelId'> {
  isEditing?: boolean
}

/** One question with its answer. It is drawn anew only when something of its own has changed. */
export const FormFieldResponse = memo(
  ({ field, value, isEditing, isSaving, onChange }: FormFieldResponseProps) => {
    // The heading gets this id with "-label" added, which the edit components repeat in
    // aria-labelledby: the two must stay alike.
    const labelId = useId()
    return (
      <section
        className={clsx(
          'FormFieldResponse',
          isEditing ? 'FormFieldResponse_edit' : 'FormFieldResponse_view',
        )}
      >
        <div>
          <h3 id={`${labelId}-label`} className="FormFieldResponse__title">
            {field.title}
          </h3>
          {isEditing && field.description && (
            <p className="FormFieldResponse__description">{field.description}</p>
          )}
        </div>
        <div>
          {isEditing
            ? renderComponentIfDefined(EditFields, field.type, {
                field,
                value,
                labelId,
                isSaving,
                onChange,
              })
            : renderComponentIfDefined(ViewFields, field.type, { field, value })}
        </div>
      </section>
    )
  },
)
