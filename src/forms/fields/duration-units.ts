/** From the longest to the shortest, as a form's author chooses from them. */
export const DURATION_UNITS = [
  'years',
  'months',
  'weeks',
  'days',
  'hours',
  'minutes',
  'seconds',
] as const

export type DurationUnit = (typeof DURATION_UNITS)[number]

/** From the shortest to the longest, as an answer offers them; months are too uneven to choose. */
export const ANSWER_UNITS: readonly DurationUnit[] = DURATION_UNITS.filter(
  (unit) => unit !== 'months',
).reverse()

export const unitLabel = <Unit extends DurationUnit>(unit: Unit) =>
  `forms.duration.options.units.${unit}.label` as const
