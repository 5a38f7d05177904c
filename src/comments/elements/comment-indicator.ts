/*
 * Shows by an icon whether a record has comments and marks those that the member has not read, and
 * opens the chat when pressed. The id of the bound record drives a stream of counts: first the
 * cached ones, then those that are watched, which are cached in turn and drawn on the element. The
 * directive links the controller to presses and keys and, where there is one, to the container
 * around it. A press ends in an action for the store, which knows the chat by id and collection.
 */
import type angular from 'angular'
import {
  catchError,
  distinctUntilChanged,
  EMPTY,
  filter,
  startWith,
  switchMap,
  tap,
  timer,
} from 'rxjs'
import { type CommentCounts, watchCommentCounts } from '~/comments/comment-counts'
import { actions } from '~/comments/store/channel-modal'
import { actAsButton } from '~/core-components/buttons/act-as-button'
import { getCollection, getId } from '~/core-utilities/links'
import type { DeviceCache } from '~/core-utilities/persistent-cache'
import { getSignedInUserId } from '~/core-utilities/signed-in-user'
import { observeNewOnScope } from '~/core-utilities/streams/scope-streams'
import type { Services } from '~/platform/services'
import type { CommentIndicatorContainerController } from './comment-indicator-container'

/** In ms: so long a new comment draws the eye. */
const PULSE_DURATION = 1000
const CAPACITY = 10_000

const FULL = 'ion-ios-chatboxes'
const EMPTY_SIGN = 'ion-ios-chatboxes-outline'

export class CommentIndicatorController {
  static readonly $inject = ['$scope', '$element', '$attrs', '$ngRedux', '$persistentCacheFactory']

  /** The record that the chat is about. */
  declare commentable?: object | null
  /** The chat leads to the record: "true" or "1". */
  declare allowNav?: string
  /** Follows only where the element has a class for it. */
  hasUnreadComments = false
  private readonly commentCounts: DeviceCache
  private readonly readCounts: DeviceCache

  constructor(
    private readonly $scope: angular.IScope,
    private readonly $element: JQLite,
    private readonly $attrs: angular.IAttributes,
    private readonly store: Services['$ngRedux'],
    caches: Services['$persistentCacheFactory'],
  ) {
    // A cache that the factory already has under this name is used as it is; the capacity counts
    // only when one is made.
    const open = (id: string) => caches.get(id) ?? caches(id, { capacity: CAPACITY })
    this.commentCounts = open('CommentIndicatorDirective-comments-metrics')
    this.readCounts = open('CommentIndicatorDirective-user-comments-metrics')
  }

  /**
   * The stream starts here and not in the constructor, because AngularJS has set the bindings by
   * now.
   */
  $onInit() {
    // Another id drops the watch on the former record, while the same id again does not restart
    // it. A missing id is filtered out, so the last record stays watched until another id comes.
    const counts$ = observeNewOnScope(this.$scope, () => getId(this.commentable)).pipe(
      filter((id) => typeof id === 'string'),
      distinctUntilChanged(),
      switchMap((id) => {
        const userId = getSignedInUserId()
        // Read counts belong to a member; with nobody signed in the element is left as it is.
        if (!userId) return EMPTY
        return watchCommentCounts(userId, id, getCollection(this.commentable) ?? '').pipe(
          tap(({ comments, read }) => {
            this.commentCounts.put(id, comments)
            this.readCounts.put(id, read)
          }),
          // Whoever may not read it any more keeps what the element showed last.
          catchError(() => EMPTY),
          startWith({
            comments: this.commentCounts.get<number>(id) ?? 0,
            read: this.readCounts.get<number>(id) ?? 0,
          }),
        )
      }),
    )
    this.$scope.$subscribeOnScope(counts$, (counts) => this.show(counts))
  }

  showComments() {
    const id = getId(this.commentable)
    const collection = getCollection(this.commentable)
    // A chat is addressed by both parts, so a press does nothing while the record is not there
    // yet.
    if (!id || !collection) return
    const allowNav = this.allowNav === 'true' || this.allowNav === '1'
    this.store.dispatch(actions.showModal({ target: { id, collection }, allowNav }))
  }

  /**
   * With 5 comments and 3 read, the full icon shows and there is unread news; with 3 and 3 the
   * icon stays full and the mark goes; with 0 the outline shows.
   */
  private show({ comments, read }: CommentCounts) {
    const { hasUnreadClass, onNewUnreadClass } = this.$attrs
    this.$element.toggleClass(FULL, comments > 0).toggleClass(EMPTY_SIGN, comments <= 0)
    const hasUnread = comments > read
    if (hasUnread && onNewUnreadClass) {
      this.$element.addClass(onNewUnreadClass)
      // The timer hangs on the scope, so it does not touch the element after the scope has ended.
      this.$scope.$subscribeOnScope(timer(PULSE_DURATION), () =>
        this.$element.removeClass(onNewUnreadClass),
      )
    }
    // Past this point the state has really changed, so the class is not toggled and no digest is
    // asked for on counts that alter nothing.
    if (!hasUnreadClass || hasUnread === this.hasUnreadComments) return
    this.$element.toggleClass(hasUnreadClass, hasUnread)
    this.hasUnreadComments = hasUnread
    // hasUnreadComments is bound two ways, and the parent gets the new value in a digest.
    this.$scope.$applyAsync()
  }
}

/** `<comment-indicator commentable="team">` in page templates: what `CommentIndicator` is for components. */
export const commentIndicator = (): angular.IDirective<
  angular.IScope,
  JQLite,
  angular.IAttributes,
  [CommentIndicatorController, CommentIndicatorContainerController | null]
> => ({
  restrict: 'E',
  scope: {},
  bindToController: { commentable: '=', hasUnreadComments: '=?', allowNav: '@' },
  controller: 'CommentIndicatorController',
  controllerAs: 'commentIndicator',
  require: ['commentIndicator', '?^^commentIndicatorContainer'],
  link(scope, element, _attributes, controllers) {
    const [indicator, container] = controllers ?? []
    if (!indicator) return
    container?.register(indicator)
    actAsButton(element, (event) => {
      // Keeps the press from the click handler of the container, which would open the chat a
      // second time.
      event.stopPropagation()
      scope.$apply(() => indicator.showComments())
    })
  },
})
