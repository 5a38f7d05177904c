import type { MouseEvent } from 'react'
import { dateDialog, timeDialog } from '~/core-components/entry/dates/dialogs/date-dialogs'
import { useLatest } from '~/core-components/helpers'
import { isPhoneBuild } from '~/core-utilities/build-target'
import type { Services } from '~/platform/services'
import { type DateFieldFace, DatePickerView, TimePickerView } from './date-field-view'

/** A phone's own inputs are better than any dialog of ours. */
const USES_NATIVE = isPhoneBuild()

interface DateFieldProps
  extends Pick<DateFieldFace, 'value' | 'label' | 'className' | 'useNative'> {
  /** Gets each new date, or null when it was cleared. */
  onChange?(date: Date | null): void
}

type Dependencies = Pick<Services, '$modal'>

/** What both faces are given: the dialog opens on a click, and its answer goes where the input's does. */
function useDialog(
  { value, label, onChange, useNative = USES_NATIVE, className }: DateFieldProps,
  dependencies: Dependencies,
  buildDialog: typeof dateDialog,
): DateFieldFace {
  const latest = useLatest(onChange)
  const open = (event: MouseEvent) => {
    event.stopPropagation()
    dependencies.$modal.show<Date | null>(buildDialog(value)).then(
      (date) => latest.current?.(date),
      () => {
        // Left without an answer, the value stays.
      },
    )
  }
  return { value, label, className, useNative, onClick: open, onSelectDate: onChange }
}

export const DatePickerComponent = (props: DateFieldProps) => (
  <DatePickerView {...useDialog(props, DatePickerComponent.dependencies, dateDialog)} />
)
DatePickerComponent.$inject = ['$modal'] as const
DatePickerComponent.dependencies = {} as Dependencies

export const TimePickerComponent = (props: DateFieldProps) => (
  <TimePickerView {...useDialog(props, TimePickerComponent.dependencies, timeDialog)} />
)
TimePickerComponent.$inject = ['$modal'] as const
TimePickerComponent.dependencies = {} as Dependencies
