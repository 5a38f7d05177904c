import type { ComponentType, FunctionComponent } from 'react'
import { streamed } from '~/state/components/streamed'
import { FormEventsHOC } from './form-events'
import { buildFormPropsStream } from './form-props-stream'
import type { FormHOCOptions, FormProps, FormViewProps } from './form-types'

/** What the owner gives the form: not what the form itself gives to its view. */
type OuterProps<Values, Model, Saved, Own> = FormProps<Saved, Model> &
  Omit<Own, keyof FormViewProps<Values>>

/**
 * Makes a form of a view and the list of its fields. `Values` says what each field holds; the view
 * gets their values, handlers and rules by name.
 */
export const buildFormHOC = <
  Values extends object,
  Model = Values,
  Saved = Partial<Values>,
  Own extends object = object,
>(
  View: ComponentType<FormViewProps<Values> & Own>,
  options: FormHOCOptions<Values, Model, Saved>,
): FunctionComponent<OuterProps<Values, Model, Saved, Own>> =>
  streamed(
    buildFormPropsStream<Values, Model, Saved, OuterProps<Values, Model, Saved, Own>>(options),
  )(FormEventsHOC(View) as never)
