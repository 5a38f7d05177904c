import type angular from 'angular'
import { getShownDate, toNoon } from '~/core-utilities/dates/days'
import { isRecord } from '~/core-utilities/is-record'
import { type Answer, type DurationResult, heldValue } from '~/forms/fields/answer'
import { ANSWER_UNITS, unitLabel } from '~/forms/fields/duration-units'
import type { FieldType } from '~/forms/fields/field-type'
import type { ListItem } from '~/forms/fields/form-field'
import { getOfferedItems } from '~/forms/fields/offered-items'
import type { AnsweredField } from './answers'
import type { FieldApi, ResponseMode } from './response-api'

type IsEmpty = (answered: FormFieldResponseController) => boolean

const holdsNothing: IsEmpty = ({ answer }) => !heldValue(answer)
/** What was never given still shows something, such as a unit. */
const never: IsEmpty = () => false

const IS_EMPTY: Record<FieldType, IsEmpty> = {
  text_short: ({ answer, options }) =>
    !heldValue(answer) && !(options.isNumber && heldValue(answer) === 0),
  text_long: holdsNothing,
  date: holdsNothing,
  duration: never,
  scale: never,
  list: ({ listDisplay }) => !listDisplay,
  location: never,
  file: never,
  reference_link: never,
}

/** One question with its answer. */
export class FormFieldResponseController {
  static readonly $inject = ['$scope']

  readonly unitLabel = unitLabel
  // Bound
  model!: AnsweredField
  fieldApi?: Partial<FieldApi>
  /** Such as "response-edit-list". */
  currentMode?: string
  /** What the editor around it is in. */
  kind?: ResponseMode

  private shownDate?: Date

  constructor(private readonly $scope: angular.IScope) {}

  $onInit() {
    const api: FieldApi = {
      getMode: () => this.getMode(),
      setMode: (kind) => this.setMode(kind),
    }
    this.fieldApi = Object.assign(this.fieldApi ?? {}, api)
    this.setMode(this.kind ?? 'response-view')
    this.$scope.$watchGroup([() => this.model.field, () => this.kind], () =>
      this.setMode(this.kind ?? this.getMode()),
    )
  }

  get options() {
    return this.model.field.options
  }

  get answer() {
    return this.model.response as Answer
  }

  get required() {
    return this.options.required
  }

  get items() {
    return getOfferedItems(this.options)
  }

  /** With the one that the answer has, which its form may ask for and no answer offers. */
  get units() {
    const { unit } = (this.answer.result ?? {}) as Partial<DurationResult>
    return unit && !ANSWER_UNITS.includes(unit) ? [...ANSWER_UNITS, unit] : ANSWER_UNITS
  }

  /** By the ids of the items that may be ticked. */
  get listItems(): Record<number, boolean> {
    return Object.fromEntries(this.chosen.map(({ id }) => [id, true]))
  }

  get listDisplay() {
    const labels = this.chosen.map(({ label }) => label)
    return labels.filter(Boolean).join(', ')
  }

  /** How a date is read. */
  get dateFormat() {
    const { includeDate, includeTime } = this.options
    if (!includeTime) return 'mediumDate'
    return includeDate ? "MMM d, y 'at' h:mm a" : 'h:mm a'
  }

  /** A day without a time is the same on every clock. */
  get date() {
    const held = heldValue(this.answer)
    if (!(held instanceof Date)) return null
    const shown = getShownDate(held, this.options.includeTime)
    // The same date twice, or the page would never come to rest.
    if (shown.getTime() !== this.shownDate?.getTime()) this.shownDate = shown
    return this.shownDate
  }

  set date(date: Date | null | undefined) {
    const { answer, options } = this
    answer.result = { value: date && !options.includeTime ? toNoon(date) : (date ?? null) }
  }

  toggleItem({ id }: ListItem) {
    const { listItems, items, answer } = this
    listItems[id] = !listItems[id]
    answer.result = items.filter((item) => listItems[item.id])
  }

  /** Whether the view says that there is no answer. */
  showPlaceholder() {
    return IS_EMPTY[this.model.field.type]?.(this)
  }

  private get chosen(): ListItem[] {
    const { result } = this.answer
    return Array.isArray(result) ? result : isRecord<ListItem>(result) ? [result] : []
  }

  private getMode(): ResponseMode {
    return this.currentMode?.includes('edit') ? 'response-edit' : 'response-view'
  }

  private setMode(kind: ResponseMode) {
    this.currentMode = `${kind}-${this.model.field.type}`
  }
}
