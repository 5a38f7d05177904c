import angular from 'angular'
import { injectable, type ReportException } from '~/platform/services'

declare module '~/platform/services' {
  interface Services {
    ApplicationLogger: Record<'error' | 'debug', ReportException>
    ExceptionLogger: ReportException
  }
}

/**
 * The legacy layer's exception handler: (exception, cause), where the cause names the place of the
 * error, or is the error itself after a text.
 */
const buildExceptionLogger = injectable(
  ['$log'],
  ($log): ReportException =>
    (...report) => {
      const [exception, cause] = report
      const warn = () => $log.warn('Error server-side logging failed', cause)
      try {
        warn()
        $log.log(exception)
      } catch (failure) {
        warn()
        $log.log(failure)
      }
      $log.error(...report)
    },
)

const buildApplicationLogger = injectable(
  ['$log'],
  ($log): Record<'error' | 'debug', ReportException> => ({
    error: (...fields: unknown[]) => $log.error(...fields),
    debug: (...fields: unknown[]) => $log.log(...fields),
  }),
)

export const exceptionLoggerModule = angular
  .module('app.core-utilities.firebaseLogger', [])
  .factory('ApplicationLogger', buildApplicationLogger)
  .factory('ExceptionLogger', buildExceptionLogger)
  .factory('$exceptionHandler', buildExceptionLogger).name
