import type angular from 'angular'
import { catchError, combineLatest, distinctUntilChanged, map, of, switchMap } from 'rxjs'
import { buildLogger } from '~/core-components/logger'
import { pictures } from '~/core-components/page/status-overlay/pictures'
import {
  LOADED,
  LOADING,
  type LoadingMode,
  NO_DATA,
  NO_NETWORK,
  PLACEHOLDER,
} from '~/core-components/page/view-states'
import { epicErrorHandler } from '~/core-utilities/streams/error-handlers'
import { observeNewOnScope } from '~/core-utilities/streams/scope-streams'
import type { FirebaseConnectionService, FirebaseUtil } from '~/domain/realtime'
import type { MessageKey } from '~/i18n/en'
import { VIEW_EVENTS } from '~/platform/pages/view-events'
import type { TranslateService } from '~/platform/translation'

interface Face {
  img: string
  message: MessageKey
  /** The attribute that names another message. */
  attribute: string
}

const HIDDEN = null
/** There is a list, but nothing of it is left by its search. */
const NOTHING_FOUND = 'nothing found'

type Mode = LoadingMode | typeof NOTHING_FOUND

const EMPTY: Face = {
  img: pictures.noData,
  message: 'default.loading.no.data.label',
  attribute: 'noDataLabel',
}

const FACES: Record<Mode, Face | typeof HIDDEN> = {
  [LOADING]: {
    img: pictures.loading,
    message: 'default.loading.label',
    attribute: 'loadingLabel',
  },
  [LOADED]: HIDDEN,
  [NO_DATA]: EMPTY,
  [NOTHING_FOUND]: EMPTY,
  [NO_NETWORK]: {
    img: pictures.noNetwork,
    message: 'default.loading.no.network.label',
    attribute: 'noNetworkLabel',
  },
  [PLACEHOLDER]: HIDDEN,
}

const logger = buildLogger('loading-icon')

/** Shows how far a list's load has come, and that there is no network whenever there is none. */
export class LoadingIconController {
  static $inject = ['$scope', '$attrs', '$translate', 'FirebaseUtil', 'FirebaseConnectionService']

  /** The screen's mode; a screen that has not set one yet is loading. */
  iconMode?: LoadingMode
  /** Of a list without a search there is no count. */
  found?: number
  show?: boolean
  img = pictures.loading
  label = ''
  /** Of a list in which nothing is to be seen. */
  hint?: MessageKey
  isEmpty = false
  canRetry = false
  /** The message of each mode, as its attribute was when the mode first showed. */
  private readonly messages = new Map<Mode, string>()

  constructor(
    private readonly $scope: angular.IScope,
    private readonly $attrs: angular.IAttributes,
    private readonly $translate: TranslateService,
    private readonly database: FirebaseUtil,
    private readonly connection: FirebaseConnectionService,
  ) {}

  get hasRows() {
    return this.iconMode === LOADED && this.found !== 0
  }

  $onInit() {
    const { $scope, $attrs } = this
    const needsNetwork = !('onDevice' in $attrs)
    const displays = combineLatest([
      this.connection.lost$,
      observeNewOnScope<Mode | undefined>($scope, () =>
        this.iconMode === LOADED && !this.hasRows ? NOTHING_FOUND : this.iconMode,
      ),
    ])
      .pipe(
        map(([isLost, mode = LOADING]) => (needsNetwork && isLost ? NO_NETWORK : mode)),
        distinctUntilChanged(),
        switchMap((mode) => (FACES[mode] === HIDDEN ? of({ show: false }) : this.describe(mode))),
        catchError(epicErrorHandler(logger, 'iconMode$')),
      )
      // In the digest that draws the rows: a face that goes after that would let them jump.
      .subscribe((display) => $scope.$evalAsync(() => Object.assign(this, display)))
    $scope.$on(VIEW_EVENTS.SCOPE_DESTROY, () => displays.unsubscribe())
  }

  retry = () => this.database.reconnect()

  private async describe(mode: Mode) {
    const face = FACES[mode]
    if (!face) throw new Error('Invalid LoadingIcon Mode')
    const hints = new Map<Mode, string | undefined>([
      [NO_DATA, this.$attrs.hint],
      [NOTHING_FOUND, 'default.nothing.found.message'],
    ])
    const state = {
      hint: hints.get(mode),
      isEmpty: mode === NO_DATA,
      canRetry: mode === NO_NETWORK,
    }
    const message = this.messages.get(mode) ?? this.$attrs[face.attribute] ?? face.message
    this.messages.set(mode, message)
    return { ...state, show: true, img: face.img, label: await this.$translate(message) }
  }
}
