import { type FocusEvent, useEffect, useRef } from 'react'

interface FormState {
  mode: string
  isWorking: boolean
  /** What the phone's keyboard takes from the page. */
  keyboardRoom: unknown
}

/**
 * An input that is switched off, or goes, loses the focus to nobody: whoever was typing gets it back
 * where they can go on, and sees it above the keyboard.
 */
export function useFormFocus({ mode, isWorking, keyboardRoom }: FormState) {
  const form = useRef<HTMLFormElement>(null)
  const last = useRef<HTMLElement>(null)

  // biome-ignore lint/correctness/useExhaustiveDependencies: another mode has other inputs
  useEffect(() => {
    const isLost = document.activeElement === document.body
    if (isWorking || !isLost || !last.current) return
    const input = last.current.isConnected ? last.current : form.current?.querySelector('input')
    input?.focus()
  }, [mode, isWorking])

  useEffect(() => {
    if (keyboardRoom) document.activeElement?.scrollIntoView({ block: 'center' })
  }, [keyboardRoom])

  return {
    ref: form,
    onFocus: ({ target }: FocusEvent<HTMLElement>) => {
      last.current = target
    },
  }
}
