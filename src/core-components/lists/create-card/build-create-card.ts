import type { FunctionComponent } from 'react'
import type { DialogFormProps } from '~/core-components/entry/form/form-modal'
import { fuse } from '~/state/components/fuse'
import type { ReduxRequest } from '~/state/requests/redux-request'
import { CreateCardHOC } from './create-card'
import { CreateCardContainerHOC } from './create-card-container'
import type { CreateCardLook } from './create-card-view'

/** The first card of a list: it opens the form, whose values go out with the command. */
export const buildCreateCard = <Value extends object>(
  form: FunctionComponent<DialogFormProps<Value, null>>,
  reduxRequest: ReduxRequest<Value>,
) =>
  fuse(CreateCardContainerHOC<CreateCardLook, Value>({ reduxRequest }))(CreateCardHOC<Value>(form))
