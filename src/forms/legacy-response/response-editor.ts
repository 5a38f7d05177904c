import type angular from 'angular'
import { defer, filter, firstValueFrom, from, map, merge, throwError, timeout } from 'rxjs'
import { USUAL_WAIT } from '~/core-utilities/api-answers'
import { EDITING_GOES_ON, GONE, isRefusal, OFFLINE } from '~/core-utilities/failures'
import { bringUpToDate } from '~/domain/entities/records/settle-edits'
import { whenConnected } from '~/domain/realtime'
import { type AnswerDraft, getResponseId, toEdit } from '~/forms/answer-draft'
import { hydrateDates } from '~/forms/fields/answer-text'
import type { MergedFields } from '~/forms/fields/merge-fields'
import type { Services } from '~/platform/services'
import { untilSilence } from '~/state/requests/until-silence'
import { getOnline$ } from '~/state/server/online-stream'
import { Answers } from './answers'
import type { FormResponse } from './response-api'

const offline$ = defer(getOnline$).pipe(
  filter((isOnline) => !isOnline),
  map(() => {
    throw OFFLINE
  }),
)

/** The database waits for a network, however long that takes. Nobody else does. */
const whileReached = <Result>(step: () => PromiseLike<Result>) =>
  firstValueFrom(merge(offline$, untilSilence(defer(step))))

/** After an outage the database comes back a moment later than the network. */
const reachDatabase = ({ $$services }: Pick<FormResponse['$class'], '$$services'>) =>
  whileReached(() =>
    firstValueFrom(
      from(whenConnected($$services.database)).pipe(
        timeout({ first: USUAL_WAIT, with: () => throwError(() => OFFLINE) }),
      ),
    ),
  )

type Store = (response: FormResponse) => PromiseLike<unknown>

/** The answers of one response, from when they are read until they are saved. */
export class ResponseEditor {
  answers?: Answers
  /** What is asked could not be loaded. */
  lacksFields = false

  constructor(readonly response: FormResponse) {}

  /** Reads what others have answered. What is edited goes on. */
  load(): angular.IPromise<void> {
    const { response } = this
    const stored = response.$getOriginalValue('fields')
    return response.getFields().then((merged) => {
      if (response.$getOriginalValue('fields') !== stored) return this.load()
      this.lacksFields = !merged
      if (merged) this.answers = new Answers(response, merged, this.answers)
    })
  }

  /** Sends them with what others have answered by now. The check throws what keeps them from that. */
  async save(store: Store, check?: (answers: Answers) => void): Promise<unknown> {
    const { response } = this
    await whileReached(() => this.refresh())
    const { answers } = this
    if (!answers || answers.isOutdated())
      throw new Error('What others have answered is not there yet')
    await answers.decide()
    // They went with their tag, and the member is told.
    if (!this.answers) throw EDITING_GOES_ON
    // Others may have gone on while the member was asked.
    if (this.answers !== answers || answers.isOutdated()) return this.save(store, check)
    const sent = answers.fill()
    try {
      check?.(answers)
      const reply = await whileReached(() => store(response))
      if (isRefusal(reply)) throw reply
      answers.settle(sent)
      return reply
    } finally {
      // What is not stored stays in this editor alone: other pages share the record.
      if (response.$isPersisted()) response.$revert()
    }
  }

  private async refresh() {
    const { response } = this
    if (!response.$isPersisted()) return
    await reachDatabase(response.$class)
    const form = await response.getForm()
    await Promise.all([response, form].map((record) => record && bringUpToDate(record)))
    const { answers } = this
    const isOld = form?.currentVersion !== answers?.fields.formVersion
    if (isOld || answers?.isOutdated()) await this.load()
  }
}

const withDates = (merged: MergedFields) => {
  hydrateDates(
    merged.map(({ response }) => response ?? null),
    true,
  )
  return merged
}

/** Answers that wait on the device, as an editor goes on with them. */
export function takeUp(draft: AnswerDraft) {
  const { base, mine, sent } = toEdit(draft)
  return { seen: withDates(base), fields: withDates(mine), sent: sent.map(withDates) }
}

/** Saves answers that wait on the device, wherever the member is by now. */
export async function sendResponse(
  draft: AnswerDraft,
  FormResponse: Services['FormResponseDomain'],
) {
  await reachDatabase(FormResponse)
  const response = await whileReached(() => FormResponse.$get(getResponseId(draft)))
  if (!response || response.$isGone()) throw GONE
  const editor = new ResponseEditor(response)
  await whileReached(() => editor.load())
  editor.answers?.goOn(takeUp(draft))
  if (!editor.answers || editor.answers.isDirty())
    await editor.save((filledIn) => FormResponse.updateResponse(filledIn))
}
