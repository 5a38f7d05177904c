import { type ComponentType, useEffect, useState } from 'react'
import { isKeyboardOverPage, watchKeyboardHeight } from '~/core-utilities/keyboard-height'
import type { Wrapped } from './injected'

interface Keyboard {
  /** In px; 0 while there is none. */
  keyboardHeight: number
}

/**
 * Tells a component how much of the page the phone's keyboard covers. Where no keyboard covers it, a
 * height that the owner gives at first stands.
 */
export function IonKeyboardAttach<Props extends object>(WrappedComponent: ComponentType<Props>) {
  const KeyboardAttached = (props: Wrapped<Props, Keyboard>) => {
    const [keyboardHeight, setKeyboardHeight] = useState(() =>
      isKeyboardOverPage() ? 0 : (props.keyboardHeight ?? 0),
    )
    useEffect(() => {
      if (!isKeyboardOverPage()) return
      const watching = watchKeyboardHeight().subscribe(setKeyboardHeight)
      return () => watching.unsubscribe()
    }, [])
    return <WrappedComponent {...({ ...props, keyboardHeight } as unknown as Props)} />
  }
  return KeyboardAttached
}
