/*
 * Keeps the object that the injected upload queue is put into and hands the queue to components;
 * asking before it is there throws an error.
 */
import type { Services } from '~/platform/services'

const dependencies: Partial<Pick<Services, 'PersistentUploaderService'>> = {}

/** Gives the components of files the upload queue. */
export const uploadQueue = { $inject: ['PersistentUploaderService'] as const, dependencies }

export function getUploadQueue() {
  const { PersistentUploaderService } = uploadQueue.dependencies
  if (!PersistentUploaderService) throw new Error('The upload queue is not there yet')
  return PersistentUploaderService
}
