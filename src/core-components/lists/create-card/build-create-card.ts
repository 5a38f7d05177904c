import type { FunctionComponent } from 'react'
import type { DialogFormProps } from '~/core-components/entry/form/form-modal'
import { fuse } from '~/state/components/fuse'
import type { BuildOnSave } from '~/state/modals/form-modal-containers'
import type { ReduxRequest } from '~/state/requests/redux-request'
import { CreateCardHOC } from './create-card'
import { CreateCardContainerHOC } from './create-card-container'
import type { CreateCardLook } from './create-card-view'

/**
 * The first card of a list: it opens the form, whose values go out with the command, as they are or
 * as `buildOnSave` sends them.
 */
export const buildCreateCard = <Value extends Payload, Payload extends object = Value>(
  form: FunctionComponent<DialogFormProps<Value, null>>,
  reduxRequest: ReduxRequest<Payload>,
  buildOnSave?: BuildOnSave<Payload, Value>,
) =>
  fuse(CreateCardContainerHOC<CreateCardLook, Value, Payload>({ reduxRequest, buildOnSave }))(
    CreateCardHOC<Value>(form),
  )
