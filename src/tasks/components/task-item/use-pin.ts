import { type MouseEvent, useState } from 'react'
import type { Services } from '~/platform/services'
import { useNextValue } from '~/tasks/components/status/use-next-value'
import type { TaskRecord } from '~/tasks/task-record'

/** How long the list may take to show a changed pin. */
const WAIT_LIMIT = 60_000

/** Keeps a task on the member's home or takes it off. */
export function usePin(task: TaskRecord) {
  const [pinning, setPinning] = useState<symbol | null>(null)
  const isPinned = Boolean(task.isPinned)
  const nextPin = useNextValue(isPinned)

  const onTogglePin = async (event: MouseEvent) => {
    event.stopPropagation()
    const press = Symbol('press')
    setPinning(press)
    try {
      await usePin.dependencies.UserPinDomain.togglePin(task)
      await nextPin(isPinned, WAIT_LIMIT)
    } catch {
      // The button goes back to the pin that the list has.
    }
    // Of several presses the latest counts.
    setPinning((latest) => (latest === press ? null : latest))
  }
  return { isPinning: pinning !== null, onTogglePin }
}

usePin.$inject = ['UserPinDomain'] as const
usePin.dependencies = {} as Pick<Services, 'UserPinDomain'>
