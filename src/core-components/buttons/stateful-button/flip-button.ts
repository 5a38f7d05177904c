import type angular from 'angular'
import { clsx } from 'clsx'
import { EDITING_GOES_ON } from '~/core-utilities/failures'
import { isPromise } from '~/core-utilities/is-promise'
import { capitalize } from '~/domain/entities/names'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import { BUTTON_STATES } from './button-states'

const { START, CONFIRM, WORKING, SUCCESS, FAILURE } = BUTTON_STATES

type State = (typeof BUTTON_STATES)[keyof typeof BUTTON_STATES]

interface Face {
  /** Names the attributes: start-label, start-style, on-start. */
  name: string
  label?: string
  /** Stands where the screen gives no style of its own. */
  style: string
  fixedStyle?: string
}

export type Faces = Partial<Record<State, Face>>

interface Definition {
  /** A message key */
  label?: string
  style: string
  handler: angular.ICompiledExpression
}

const DEFAULT_TIMEOUT = 750

/** An empty value stands for "until pressed". */
const readTimeout = (text?: string) => {
  const timeout = Number(text)
  return Number.isNaN(timeout) ? DEFAULT_TIMEOUT : timeout
}

/**
 * A button that turns over to tell how the work goes that it starts. Its handlers run on the scope
 * around it, with `$event` and `$state`.
 */
export abstract class FlipButton {
  static $inject = ['$scope', '$element', '$attrs', '$parse', '$timeout']

  /** Filled for the screen around the button */
  api?: object
  working?: boolean

  state: State = START
  states: Partial<Record<State, Definition>> = {}
  protected abstract readonly name: string
  protected abstract readonly faces: Faces
  private work?: unknown
  private timer?: angular.IPromise<void>

  constructor(
    private readonly $scope: angular.IScope,
    private readonly $element: JQLite,
    private readonly $attrs: angular.IAttributes,
    private readonly $parse: angular.IParseService,
    private readonly $timeout: angular.ITimeoutService,
  ) {}

  $onInit() {
    const { name, $scope, $element, $attrs } = this
    if (!$attrs.startLabel) {
      console.warn(
        `${name}Controller failed to parse method to call. Expected expressions for on-start an on-confirm. `,
        $element,
      )
      console.error(`${name}Directive expected string for start-label. `, $element)
      return
    }
    for (const [state, face] of Object.entries(this.faces))
      this.states[Number(state) as State] = this.define(face)
    this.working = false
    this.api = {
      getState: () => this.state,
      setState: (state: State) => this.setState(state),
      onSuccess: () => this.finish(SUCCESS),
      onFailure: () => this.finish(FAILURE),
      onClick: (event?: Event) => this.press(event),
    }
    $element.on('click', (event) => {
      $scope.$apply(() => this.press(event as unknown as Event))
    })
    $scope.$on(VIEW_EVENTS.SCOPE_DESTROY, () => {
      $element.off('click')
      this.leave()
    })
  }

  get isFlipped() {
    return this.state !== START
  }

  /** What the back shows; hidden, it already carries what the first press will reveal. */
  get back() {
    return this.states[this.state || CONFIRM] ?? this.states[WORKING]
  }

  isWorking() {
    return this.state === WORKING
  }

  private define({ name, label, style, fixedStyle }: Face): Definition {
    const { $attrs } = this
    return {
      label: $attrs[`${name}Label`] ?? label,
      style: clsx($attrs[`${name}Style`] ?? style, fixedStyle),
      handler: this.$parse($attrs[`on${capitalize(name)}`] ?? ''),
    }
  }

  private press($event?: Event) {
    const { state } = this
    if (state === WORKING) return
    const asksFirst = state === START && CONFIRM in this.states
    const isFirst = state === START || state === CONFIRM
    if (asksFirst && !this.$attrs.onStart) this.working = true
    const result = this.run($event)
    if (asksFirst) this.setState(CONFIRM)
    else if (isFirst) this.follow(result)
    else this.setState(START)
  }

  private run($event?: Event) {
    const locals = { $state: this.state, ...($event && { $event }) }
    return this.states[this.state]?.handler(this.$scope.$parent, locals)
  }

  /** Without a promise, the screen tells through `api` how the work went. */
  private follow(work: unknown) {
    this.setState(WORKING)
    if (!isPromise(work)) return
    this.work = work
    const end = (state: State) => (outcome: unknown) => {
      if (this.work !== work) return
      if (outcome === EDITING_GOES_ON) this.setState(START)
      else this.finish(state)
    }
    work.then(end(SUCCESS), end(FAILURE))
  }

  private finish(state: State) {
    this.setState(state)
    const timeout = readTimeout(this.$attrs.completeTimeout)
    if (timeout)
      this.timer = this.$timeout(() => {
        this.run()
        this.setState(START)
      }, timeout)
  }

  private setState(state: State) {
    this.leave()
    this.state = state
    if (state !== CONFIRM && state !== WORKING) this.working = false
    this.$scope.$applyAsync()
  }

  /** What a face was waiting for ends with it. */
  private leave() {
    if (this.timer) this.$timeout.cancel(this.timer)
    this.timer = undefined
    this.work = undefined
  }
}
