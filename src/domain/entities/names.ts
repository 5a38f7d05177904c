/** "asset-tasks" gives "assetTasks"; colons and underscores separate as dashes do. */
export const camelCase = (name: string) =>
  name.replace(/[:\-_]+(.)/g, (_, next: string, position: number) =>
    position ? next.toUpperCase() : next,
  )

/** "assetTasks" gives "asset-tasks". */
export const dashSeparate = (name: string) => name.replace(/([a-z])([A-Z])/g, '$1-$2').toLowerCase()

export const capitalize = (name: string) => name.charAt(0).toUpperCase() + name.slice(1)
