/*
 * Translates the first entry of a list of field errors and writes it into the element as plain
 * text, again whenever the list changes; an empty or absent list clears the element.
 */
import type angular from 'angular'
import { buildLogger } from '~/domain/logger'
import type { FieldError } from '~/domain/validation/field-error'
import { injectable } from '~/platform/services'

const logger = buildLogger('directives')

interface ErrorScope extends angular.IScope {
  domainErrors?: readonly FieldError[]
}

/** Shows the first thing that is wrong with a field. */
export const domainError = injectable(['$translate'], ($translate) => {
  // A text equal to its code means that no translation was found, so the default code is tried.
  const translate = ({ code, defaultCode, arguments: params }: FieldError) => {
    const message = $translate.text(code, params as Record<string, unknown>)
    logger.debug(`translating result for code ${code}: ${message}`)
    return message === code
      ? $translate.text(defaultCode, params as Record<string, unknown>)
      : message
  }

  return {
    restrict: 'A',
    priority: 1,
    scope: { domainErrors: '=' },
    link(scope: ErrorScope, element: JQLite) {
      scope.$watchCollection('domainErrors', () => {
        const [first] = scope.domainErrors ?? []
        try {
          element.text(first ? translate(first) : '')
        } catch (error) {
          // The element keeps its previous text when translate throws, because the new one is not
          // set yet.
          console.warn('An error occurred attempting to translate an error message', error)
        }
      })
    },
  }
})
