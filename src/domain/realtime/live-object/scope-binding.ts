import type angular from 'angular'
import { isRecord } from '~/core-utilities/is-record'
import { digestSoon } from '~/domain/realtime/digest-soon'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import { FirebaseObjectListener } from './object-listener'
import type { LiveObject } from './types'

export interface BindingConfig {
  /** The name that the live object gets on the scope. */
  property: string
  /** Shows a list that mirrors the children in place of the live object. */
  asArray?: boolean
  /** The scope's member that receives the property, when it is not the scope itself. */
  controllerAs?: string
  /** Digests the scope once more when the object has loaded. */
  loaded?: boolean
}

type Entry = { $id: string }
type Target = Record<string, unknown>
type Listener = Pick<
  FirebaseObjectListener<unknown, 'value'>,
  'isAlive' | 'isActive' | 'pause' | 'resume' | 'destroy'
>

/** The link between a live object and a screen. Ending it leaves the live object alone. */
export class Binding {
  constructor(
    readonly vm: Target,
    readonly propertyName: string,
    private readonly listeners: Listener[],
  ) {}

  pause() {
    for (const listener of this.listeners) if (listener.isAlive()) listener.pause()
  }

  resume() {
    // The replay fills a mirror list anew.
    if (Array.isArray(this.vm[this.propertyName])) this.vm[this.propertyName] = []
    for (const listener of this.listeners) if (listener.isAlive()) listener.resume()
  }

  destroy() {
    delete this.vm[this.propertyName]
    for (const listener of this.listeners.splice(0)) listener.destroy()
  }
}

const toEntry = (child: unknown, key: string) =>
  (isRecord(child) ? child : { $id: key, $value: child }) as Entry

/** Keeps a list of the children on the target; each change lands in the scope's next digest. */
function mirror(object: LiveObject, scope: angular.IScope, target: Target, property: string) {
  const change = (key: string, apply: (list: Entry[], index: number) => void) =>
    digestSoon(scope, () => {
      const list = target[property]
      if (!Array.isArray(list)) return
      const index = list.findLastIndex((entry: Entry) => entry.$id === key)
      if (index >= 0) apply(list, index)
    })

  target[property] = []
  const listeners: Listener[] = [
    new FirebaseObjectListener(object, 'child_added', (child, key) => {
      digestSoon(scope, () => {
        ;(target[property] as Entry[] | undefined)?.push(toEntry(child, key))
      })
    }),
    new FirebaseObjectListener(object, 'child_removed', (_old, key) => {
      change(key, (list, index) => list.splice(index, 1))
    }),
  ]
  if (!object.$bindOnce)
    listeners.push(
      new FirebaseObjectListener(object, 'child_changed', (child, _old, key) => {
        change(key, (list, index) => {
          list[index] = toEntry(child, key)
        })
      }),
    )
  return listeners
}

export function bindToScope(
  object: LiveObject,
  scope: angular.IScope,
  given: string | BindingConfig,
) {
  if (typeof scope?.$on !== 'function' || typeof scope.$evalAsync !== 'function')
    throw new Error('You must pass a scope to bind to!')
  const config: Partial<BindingConfig> = typeof given === 'string' ? { property: given } : given
  const { property, asArray, controllerAs, loaded } = config ?? {}
  if (!property || typeof property !== 'string')
    throw new Error('You must pass a config object with property: <scope property name>!')

  const target = (controllerAs ? scope[controllerAs as keyof typeof scope] : scope) as Target
  const listeners: Listener[] = asArray ? mirror(object, scope, target, property) : []
  if (!asArray) target[property] = object
  listeners.push(new FirebaseObjectListener(object, 'value', () => digestSoon(scope)))
  if (loaded) object.$loaded().then(() => digestSoon(scope))

  const binding = new Binding(target, property, listeners)
  scope.$on(VIEW_EVENTS.SCOPE_DESTROY, () => binding.destroy())
  return binding
}
