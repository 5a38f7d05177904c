/*
 * Reads the first file chosen in an input as text and runs the expression of an attribute with it.
 * The reader answers outside Angular, so each result is brought in by a digest.
 */
import type angular from 'angular'
import { injectable } from '~/platform/services'

/**
 * `<input type="file" on-read-file="vm.read($file)">` gives the text of the chosen file, and
 * `on-read-error` what kept it from being read, as `$error`.
 */
export const onReadFile = injectable(
  ['$parse', '$exceptionHandler'],
  ($parse, report): angular.IDirective => ({
    restrict: 'A',
    link(scope, element, attributes) {
      const run = (name: 'onReadFile' | 'onReadError', locals: object) =>
        scope.$apply(() => {
          // Catches what the called method throws as well as an expression that can't be parsed;
          // either is logged and goes no further.
          try {
            $parse(attributes[name])(scope, locals)
          } catch (error) {
            console.warn(`${name} failed to parse method to call.`, element[0], error)
          }
        })

      element.on('change', () => {
        // Further files are ignored, and an emptied choice reads nothing.
        const [file] = (element[0] as HTMLInputElement).files ?? []
        if (!file) return
        const reader = new FileReader()
        reader.onload = ($event) => run('onReadFile', { $event, $file: reader.result })
        reader.onerror = () => {
          const { error } = reader
          // The presence of the attribute decides, even when it is empty.
          if ('onReadError' in attributes) run('onReadError', { $error: error })
          else scope.$apply(() => report(error, 'onReadFile failed to read the file'))
        }
        reader.readAsText(file)
      })
    },
  }),
)
