import { type RefObject, useEffect, useState } from 'react'
import type { FieldError } from '~/core-components/entry/fields'
import { useLatest } from '~/core-components/helpers'
import { listFieldErrors } from '~/core-utilities/field-errors'
import { goToWrongField } from './wrong-field'

/** In ms: by then the fields have their messages, which follow them. */
const MESSAGE_DELAY = 300

interface FormStand<Values> {
  place: RefObject<HTMLElement | null>
  values: Values
  /** Why the last save came to nothing. */
  failure: unknown
  /** The fields are locked. */
  isSaving?: boolean
}

/**
 * After a refused save, tells what is wrong with each field: what it lacks, or what the server has named,
 * until the value changes. Unless the member types on already, the first such field is gone to.
 */
export function useRefusal<Values extends object>({
  place,
  values,
  failure,
  isSaving,
}: FormStand<Values>) {
  const [refusal, setRefusal] = useState<{ failure: unknown; values: Values }>()
  if (failure && failure !== refusal?.failure) setRefusal({ failure, values })
  const isUnchanged = (name: string) =>
    Object.is(Reflect.get(values, name), Reflect.get(refusal?.values ?? values, name))
  const canGo = useLatest(() => Object.keys(values).every(isUnchanged))
  // As long as the form is locked, the field only comes into sight.
  // biome-ignore lint/correctness/useExhaustiveDependencies: once more when the form is unlocked
  useEffect(() => {
    if (!refusal) return
    const go = () => {
      if (place.current && canGo.current()) goToWrongField(place.current)
    }
    const timer = setTimeout(go, MESSAGE_DELAY)
    return () => clearTimeout(timer)
  }, [refusal, isSaving])

  const named = listFieldErrors(refusal?.failure)
  return (name: string, lack?: FieldError): FieldError => {
    if (!refusal || lack) return refusal && lack
    const error = isUnchanged(name) && named.find(({ field }) => field === name)
    return error ? { code: error.code, params: error.arguments } : null
  }
}
