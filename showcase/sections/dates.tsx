/*
 * Shows the date and time components side by side: sheets opened by a button, fields with native
 * inputs or dialogs, relative times and list headers. Each Sheet and each Fields keeps its own
 * state, so a choice in one leaves the others alone.
 */
import { useState } from 'react'
import {
  DateHeader,
  DatePicker,
  DateTimePicker,
  TimeAgo,
  TimePicker,
} from '~/core-components/entry/dates'
import type { Section } from '../section'

const MINUTE = 60_000
/**
 * Ages in milliseconds, taken off the current time when the section renders; 2 * 60 * MINUTE is
 * 7,200,000, or two hours ago. They double as React keys, so they must differ.
 */
const DISTANCES = [0, 10 * MINUTE, 2 * 60 * MINUTE, 5 * 60 * MINUTE]

function Sheet({ includeDate, includeTime }: { includeDate: boolean; includeTime: boolean }) {
  const [isOpen, setIsOpen] = useState(false)
  const [value, setValue] = useState<number | null>(null)
  const close = () => setIsOpen(false)
  // Choosing and clearing both end here, so each stores its result and closes the sheet.
  // Cancelling calls close alone, which keeps the earlier value.
  const change = (next: number | null) => {
    setValue(next)
    close()
  }
  // A switched-off part is false and gets filtered out before joining: both parts give "date and
  // time", the date alone gives "date".
  const parts = [includeDate && 'date', includeTime && 'time'].filter(Boolean).join(' and ')
  return (
    <>
      <button type="button" className="button" onClick={() => setIsOpen(true)}>
        {value ? new Date(value).toLocaleString('en') : `Choose ${parts}`}
      </button>
      {isOpen && (
        <DateTimePicker
          value={value}
          includeDate={includeDate}
          includeTime={includeTime}
          onChange={(chosen) => change(chosen.value)}
          onClear={() => change(null)}
          onCancel={close}
        />
      )}
    </>
  )
}

function Fields({ useNative }: { useNative: boolean }) {
  // One Date serves both fields, so what either field reports becomes the value of the other too.
  const [date, setDate] = useState<Date | null>(null)
  return (
    <div className="Showcase__row">
      <DatePicker label="Due on" useNative={useNative} value={date} onChange={setDate} />
      <TimePicker label="Due at" useNative={useNative} value={date} onChange={setDate} />
    </div>
  )
}

export const section: Section = {
  name: 'Dates and times',
  group: 'Components',
  // Date.UTC(2026, 2, 18, 12) is noon UTC on March 18; noon keeps the local day the same in zones
  // less than twelve hours ahead.
  render: () => (
    <>
      <h3 className="Showcase__caption">The sheet</h3>
      <div className="Showcase__row">
        <Sheet includeDate includeTime />
        <Sheet includeDate includeTime={false} />
        <Sheet includeDate={false} includeTime />
      </div>
      <h3 className="Showcase__caption">Fields with the device’s own inputs</h3>
      <Fields useNative />
      <h3 className="Showcase__caption">Fields that open a dialog</h3>
      <Fields useNative={false} />
      <h3 className="Showcase__caption">Distances</h3>
      <div className="Showcase__row">
        {DISTANCES.map((distance) => (
          <TimeAgo key={distance} date={Date.now() - distance} />
        ))}
      </div>
      <h3 className="Showcase__caption">Headers in a list</h3>
      <DateHeader date="Today" />
      <DateHeader date={Date.UTC(2026, 2, 18, 12)} />
    </>
  ),
}
