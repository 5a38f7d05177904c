import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import { FORM_RESPONSE_COLLECTION } from '~/forms/names'
import { unsentInState } from '~/state/unsent/unsent-in-state'
import { getAnswerDrafts } from './selectors'

/** Answers wait until the member saves them. */
export const unsentAnswers = unsentInState(getAnswerDrafts, (drafts) =>
  Object.keys(drafts).map((id) => ({
    kind: 'form',
    id,
    userId: getSignedInUserId(),
    target: { id, collection: FORM_RESPONSE_COLLECTION },
    status: 'waiting',
  })),
)
