/*
 * Presents the drafts as unsent work and sends them again through saveDraft. They are sent side by
 * side, and one that fails does not keep the others from being saved.
 */
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import { type AnswerDraft, getResponseId } from '~/forms/answer-draft'
import { unsentInState } from '~/state/unsent/unsent-in-state'
import type { UnsentWork } from '~/state/unsent/unsent-work'
import { getAnswerDrafts } from './selectors'
import { saveDraft } from './send-answers'

/**
 * A refusal outweighs sending, and a draft with neither is waiting. Saving clears the refusal
 * first, so another try shows as moving.
 */
const describe = (draft: AnswerDraft): UnsentWork => {
  const { record, isSending, refusal } = draft
  const { id, collection, name } = record
  return {
    kind: 'form',
    id: getResponseId(draft),
    userId: getSignedInUserId(),
    target: { id, collection, name },
    status: refusal ? 'refused' : isSending ? 'moving' : 'waiting',
    refusal,
  }
}

/** Answers wait until the member saves them. */
export const unsentAnswers = unsentInState(
  getAnswerDrafts,
  (drafts) => Object.values(drafts).map(describe),
  (drafts, store) =>
    Promise.allSettled(Object.values(drafts).map((draft) => saveDraft(draft, store))),
)
