import type angular from 'angular'
import type { InstanceNamed } from '~/domain/entities'

export type Form = InstanceNamed<'FormDomain'>
export type FormResponse = InstanceNamed<'FormResponseDomain'>

/** A response, or one of its answers, is read or edited. */
export type ResponseMode = 'response-view' | 'response-edit'

export interface FieldApi {
  getMode(): ResponseMode
  setMode(mode: ResponseMode): void
}

/** By which a page drives the editor of a response inside it. */
export interface ResponseApi extends FieldApi {
  /** Starts a new response to the current form. */
  createResponse(): angular.IPromise<void>
  setForm(form?: Form | null): void
  setResponse(response?: FormResponse | null): void
  isEditMode(): boolean
  /** Whether there is anything to answer; not while it can't be loaded. */
  hasQuestions(): boolean
  isDirty(): boolean
  /** Whether something is edited that goes with the page. What was saved waits on the device. */
  isAtRisk(): boolean
  /** Gives null where nothing has changed. What was entered stays until it is stored. */
  save(): angular.IPromise<unknown>
  /** Drops what was not saved. */
  revert(): angular.IPromise<unknown>
}
