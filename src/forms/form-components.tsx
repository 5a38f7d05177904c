import { type ComponentType, createElement } from 'react'
import type { FormRecord } from './form-record'

export const getFormAsString = (form?: Pick<FormRecord, 'title'> | null) => form?.title

/** The component for a type, and nothing but a warning for a type that has none. */
export function renderComponentIfDefined<Props extends object>(
  components: Partial<Record<string, ComponentType<Props>>>,
  type: string,
  props: Props,
) {
  const Component = Object.hasOwn(components, type) ? components[type] : undefined
  if (Component) return createElement(Component, props)
  console.warn(`Component for '${type}' type is not defined`)
  return null
}
