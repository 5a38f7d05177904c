/*
 * Wraps a component so that looked-up texts reach it as properties. The first texts are computed
 * during the first rendering; after mounting, a layout effect subscribes to a stream that looks
 * them up again when properties change or a language file loads. Each instance passes its
 * properties into that stream through its own BehaviorSubject. The translation service is shared
 * through `I18nComponent.dependencies`, which has to be filled from outside.
 */
import { type ComponentType, useLayoutEffect, useState } from 'react'
import {
  asyncScheduler,
  BehaviorSubject,
  catchError,
  combineLatest,
  defer,
  map,
  type Observable,
  take,
  throttleTime,
} from 'rxjs'
import { buildLogger } from '~/core-utilities/logger'
import { errorHandler } from '~/core-utilities/streams/error-handlers'
import type { TranslateService } from '~/platform/translation'
import {
  checkMessages,
  getText,
  type MessageDescriptor,
  type OuterProps,
  type Texts,
} from './messages'

const logger = buildLogger('misc-utils')

function getFirstTexts(messages: readonly MessageDescriptor[], props: object): Texts {
  const { $translate } = I18nComponent.dependencies
  const getFirst = (message: MessageDescriptor) =>
    message.def || ($translate?.isReady() ? getText($translate, message, props) : '')
  return Object.fromEntries(messages.map((message) => [message.prop, getFirst(message)]))
}

/** The texts at every change of what they are made from, at most every 300 ms. */
function watchTexts(messages: readonly MessageDescriptor[], props$: Observable<object>) {
  // Messages that read no properties need just the first set: take(1) ends that source, yet
  // combineLatest goes on with `loaded$`.
  const readsProps = messages.some(({ dynamic, params }) => dynamic ?? params)
  const source$ = props$.pipe(
    readsProps ? throttleTime(300, asyncScheduler, { leading: true, trailing: true }) : take(1),
  )
  // Of two entries for one property the first stands: a parent's own comes before its children's.
  const lastFirst = [...messages].reverse()
  // Reads the service at subscription, and turns a missing one into a stream error for catchError
  // instead of an exception in the effect.
  return defer(() => {
    const { $translate } = I18nComponent.dependencies
    if (!$translate) throw new Error('I18nComponent has not been injected by the container.')
    return combineLatest([source$, $translate.loaded$]).pipe(
      map(
        ([props]): Texts =>
          Object.fromEntries(
            lastFirst.map((item) => [item.prop, getText($translate, item, props)]),
          ),
      ),
    )
  }).pipe(
    catchError(
      errorHandler<Texts>(logger, readsProps ? 'has props in messages' : 'simple static messages'),
    ),
  )
}

const differ = (a: Texts, b: Texts) => Object.keys(a).some((prop) => a[prop] !== b[prop])

/** Gives a component its texts as ordinary properties. */
export function I18nComponent<Props extends object, const Message extends MessageDescriptor>(
  WrappedComponent: ComponentType<Props>,
  messages: readonly Message[],
): ComponentType<OuterProps<Props, Message>> {
  checkMessages(WrappedComponent.displayName ?? WrappedComponent.name, messages)

  return function I18nComponentInstance(props) {
    const [texts, setTexts] = useState(() => getFirstTexts(messages, props))
    const [props$] = useState(() => new BehaviorSubject<object>(props))

    // biome-ignore lint/correctness/useExhaustiveDependencies: only the first texts are needed here
    useLayoutEffect(() => {
      // Starts with the texts already rendered, so an equal first emission causes no second
      // rendering. `texts` itself stays at its first value in this closure.
      let shown = texts
      const subscription = watchTexts(messages, props$).subscribe((next) => {
        if (differ(next, shown)) setTexts(next)
        shown = next
      })
      return () => subscription.unsubscribe()
    }, [props$])

    // At mount the subject holds these very properties already, and a rendering caused by setTexts
    // keeps the same object, so neither is sent again.
    useLayoutEffect(() => {
      if (props$.value !== props) props$.next(props)
    }, [props$, props])

    // Texts come last and so override an outer property of the same name.
    return <WrappedComponent {...(props as unknown as Props)} {...texts} />
  }
}

I18nComponent.$inject = ['$translate'] as const
I18nComponent.dependencies = {} as { $translate?: TranslateService }
