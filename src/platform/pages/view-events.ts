/** What the page outlet and the dialog hosts tell the scopes of pages and dialogs. */
export const VIEW_EVENTS = {
  BEFORE_ENTER: '$pageView.beforeEnter',
  ENTER: '$pageView.enter',
  LEAVE: '$pageView.leave',
  MODAL_SHOWN: 'modal.shown',
  MODAL_HIDDEN: 'modal.hidden',
  SCOPE_DESTROY: '$destroy',
} as const
