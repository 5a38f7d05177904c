/** For a container whose clicks must not reach the row or card around it. */
export const stopPropagation = (event: Pick<Event, 'stopPropagation'>) => event.stopPropagation()

/** Keeps an event readable after its handler has returned, where the renderer uses it again. */
export const persistEvent = (event: { persist?: () => void }) => event.persist?.()
