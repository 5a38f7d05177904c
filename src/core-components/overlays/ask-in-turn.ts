let latest: Promise<unknown> | null = null

/**
 * Asks once the question before it has been answered, for questions that come by themselves: two at once
 * confuse. What is asked may have changed until then.
 */
export async function askInTurn<Answer>(ask: (isLater: boolean) => PromiseLike<Answer>) {
  const former = latest
  const answer = (async () => {
    await former?.catch(() => {
      // Whoever has asked is told.
    })
    return ask(former !== null)
  })()
  latest = answer
  try {
    return await answer
  } finally {
    if (latest === answer) latest = null
  }
}
