/*
 * Builds directives that swap their content when their current mode changes. A mode is requested
 * by the default, by a watch on `currentMode` or through `$changeMode`; its template is then
 * compiled, the content on show is measured, and the new content is drawn in a child scope. These
 * steps are asynchronous, so each `link` remembers the name last requested and drops a draw that
 * no longer matches it. The mixin holds back requests made before `$changeMode` exists.
 */
import angular from 'angular'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import { injectable, type Services } from '~/platform/services'
import { fadeIn, prepareFadeOut } from './mode-animation'
import { collectModes, type TransformerConfig, type TransformerMode } from './transformer-config'

type DrawContent = angular.ITemplateLinkingFunction

/** The `compile` function of a directive, with its modes by their upper-cased names. */
type TransformerCompile = angular.IDirectiveCompileFn & { MODES: Readonly<Record<string, string>> }

interface ModeHolder {
  currentMode?: string
}

export interface Transformable {
  $changeMode?(mode: string): void
}

type Instance = Pick<Services, '$scope' | '$element' | '$attrs'>

const INVALID_TEMPLATE =
  'provided invalid template. It must be a template string or a function returning a string'

/** Compiles the templates of modes. A form has dozens of such elements, so they share what they can. */
function buildTemplates({
  $compile,
  $templateRequest,
  $q,
}: Pick<Services, '$compile' | '$templateRequest' | '$q'>) {
  const compile = (markup: unknown): DrawContent => {
    if (typeof markup !== 'string') throw new Error(INVALID_TEMPLATE)
    const host = document.createElement('div')
    // Trimming keeps outer white space from becoming text nodes, and the hidden div gives an empty
    // template a node to draw.
    host.innerHTML = markup.trim() || '<div hidden></div>'
    return $compile(angular.element(host).contents())
  }
  // Keyed by the mode object, for all elements of one directive. What a template function returns
  // may depend on its element, so it is compiled without this map.
  const shared = new Map<TransformerMode, DrawContent>()
  const compileOnce = (mode: TransformerMode, markup: unknown) => {
    const draw = shared.get(mode) ?? compile(markup)
    shared.set(mode, draw)
    return draw
  }
  return (mode: TransformerMode, { $scope, $element, $attrs }: Instance) =>
    $q.resolve(mode.compileOnPromise?.($scope, $element, $attrs)).then((value) => {
      const { template, templateUrl } = mode
      if (typeof template === 'function') return compile(template($element, $attrs, value))
      if (template !== undefined) return compileOnce(mode, template)
      return $templateRequest(templateUrl as string).then((markup) => compileOnce(mode, markup))
    })
}

/** Gets ready to draw another content into an element; the one before fades away. */
function buildStage({ $scope, $element }: Instance) {
  let content: { scope: angular.IScope; copy: JQLite } | undefined
  let endLeaving: (() => void) | undefined
  return (draw: DrawContent) => {
    // Noted while measuring, so that the drawing step can tell whether other content was drawn in
    // between.
    const before = content
    const fadeOut = before && prepareFadeOut(before.copy)
    return () => {
      // The same was asked for twice, and is there.
      if (content !== before) return
      // Ends a fade that still runs from the switch before, so at most two contents stand in the
      // element.
      endLeaving?.()
      // The old content stops updating here, though its nodes may stay until they have faded.
      before?.scope.$destroy()
      endLeaving = fadeOut?.()
      const scope = $scope.$new()
      // Given a callback, the linking function works on a clone, and that is what lets elements
      // share a compiled template. The clone is placed before it is linked, so directives inside
      // it find their parents.
      const copy = draw(scope, (copy) => $element.prepend(copy as JQLite))
      if (before) fadeIn(copy)
      content = { scope, copy }
      scope.$emit('$modeChanged')
    }
  }
}

function readDefaultMode({ modes }: TransformerConfig, { defaultMode }: angular.IAttributes) {
  if (defaultMode?.includes('{{'))
    throw new Error(
      `The default mode must be plain text and cannot be a bound expression: ${defaultMode}`,
    )
  // The attribute wins over the configuration. With neither, the result is undefined and nothing
  // is drawn until a mode is set.
  return defaultMode ?? modes.findLast((mode) => mode.defaultMode)?.name
}

function findHolder({ controllerAs, bindToController }: TransformerConfig, scope: object) {
  const members = scope as Record<string, ModeHolder>
  return (controllerAs && bindToController && members[controllerAs]) || (scope as ModeHolder)
}

/**
 * Builds the `compile` function of a directive whose content is the template of its current mode. The
 * directive has a scope of its own with a two-way `currentMode`, and an empty template.
 */
export const buildTransformerFactory = injectable(
  ['$log', '$exceptionHandler', '$compile', '$templateRequest', '$q'],
  ($log, $exceptionHandler, $compile, $templateRequest, $q) =>
    (config: TransformerConfig): TransformerCompile => {
      const MODES = collectModes(config)
      const prepare = buildTemplates({ $compile, $templateRequest, $q })

      function link(
        $scope: angular.IScope,
        $element: JQLite,
        $attrs: angular.IAttributes,
        controllers?: Transformable | Transformable[],
      ) {
        const instance = { $scope, $element, $attrs }
        const holder = findHolder(config, $scope)
        const prepareToShow = buildStage(instance)
        // Keeps promises by mode name for this element, so `compileOnPromise` and a template
        // function are not run again when a mode returns.
        const prepared = new Map<string, angular.IPromise<DrawContent>>()
        let requested: string | undefined

        const request = (name?: string) => {
          // This check ignores case, but the search below does not: with a mode `list`, the name
          // `other` is passed over in silence, while `List` gets through and throws.
          if (!name || !(name.toUpperCase() in MODES) || name === requested) return
          const mode = config.modes.find((mode) => mode.name === name)
          if (!mode) {
            console.warn('valid modes:', MODES)
            throw new Error(`TransformerCompiler.$changeMode requires a valid mode:${name}`)
          }
          requested = name
          const ready = prepared.get(name) ?? prepare(mode, instance)
          prepared.set(name, ready)
          ready
            // Of all elements that switch at once none is drawn before the last was measured.
            .then(prepareToShow)
            .then((show) => {
              // Another mode may have been requested while this template was on its way.
              if (requested !== name) return
              $log.debug('TransformerDirective: changing mode to', holder.currentMode)
              show()
            })
            .catch($exceptionHandler)
        }

        // Depending on what the directive requires, `link` gets one controller or an array; the
        // first one receives `$changeMode`.
        const [controller] = [controllers].flat()
        if (controller)
          controller.$changeMode = (name) => {
            holder.currentMode = name
            // The watch on `currentMode` will report the same name later, and `request` ignores it
            // as already requested.
            request(name)
          }
        holder.currentMode ||= readDefaultMode(config, $attrs)
        request(holder.currentMode)
        $scope.$watch(() => holder.currentMode, request)
        // With no name requested, draws still pending fail their check and leave the destroyed
        // scope alone.
        $scope.$on(VIEW_EVENTS.SCOPE_DESTROY, () => {
          requested = undefined
        })
      }

      // As a pre link function it sets `$changeMode` before the post link functions of the same
      // element run.
      return Object.assign(() => ({ pre: link }), { MODES })
    },
)

type TransformerMixin = (
  scope: angular.IScope,
  controller: Transformable,
) => { changeMode(mode: string): void }

/** Lets a controller ask for a mode before its directive is ready; the last wish counts. */
export const buildTransformerMixin = (): TransformerMixin => (scope, controller) => {
  let wish: string | undefined
  // The listener first runs in a digest, when `stop` has its value, and removes the watch as soon
  // as the directive is ready.
  const stop = scope.$watch(
    () => Boolean(controller.$changeMode),
    (isReady) => {
      if (!isReady) return
      stop()
      // If nobody asked for a mode, the one the directive started with stays.
      if (wish !== undefined) controller.$changeMode?.(wish)
    },
  )
  return {
    changeMode(mode) {
      if (controller.$changeMode) controller.$changeMode(mode)
      else wish = mode
    },
  }
}

declare module '~/platform/services' {
  interface Services {
    TransformerDirectiveFactory: (config: TransformerConfig) => TransformerCompile
    TransformerMixin: TransformerMixin
  }
}
