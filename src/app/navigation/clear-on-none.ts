const AREAS_TO_CLEAR = ['app.projects', 'app.assets']

const areaOf = (stateName: string) => {
  const [root, area] = stateName.split('.')
  return root === 'app' && area ? `app.${area}` : null
}

/** Whether the kept pages are dropped when the user leaves an area without an animation. */
export function clearOnNone(stateName: string, previousStateName?: string) {
  if (!previousStateName) return false
  const previousArea = areaOf(previousStateName)
  return (
    previousArea !== null &&
    previousArea !== areaOf(stateName) &&
    AREAS_TO_CLEAR.includes(previousArea)
  )
}
