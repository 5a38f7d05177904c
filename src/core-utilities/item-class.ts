interface ItemMarks {
  isVisible?: boolean
  isDeleting?: boolean
}

/** The classes of a list row: filtered out, or on its way out. */
export const getItemClass = ({ isVisible, isDeleting }: ItemMarks) => {
  const isHidden = isVisible === false
  if (isDeleting !== true) return isHidden ? 'hide-elem' : undefined
  return isHidden ? 'hide-elem removing-elem' : 'removing-elem'
}
