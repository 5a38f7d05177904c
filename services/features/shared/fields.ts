import { randomInt } from 'node:crypto'
import type { Field } from '../../model'

const AVATAR_COLORS = 14
export const randomColor = () => randomInt(AVATAR_COLORS)

export const ORGANIZATION: Field = {
  type: 'link',
  to: 'organizations',
  from: 'orgId',
  required: true,
  isLasting: true,
}

export const AVATAR_FIELDS: Record<string, Field> = {
  avatar: { type: 'link', to: 'file-metadata' },
  avc: { type: 'number', start: randomColor },
}

/** Settings that go before those of the user's own device. */
export const CAMERA_FIELDS: Record<string, Field> = {
  overrideCameraSettings: { type: 'boolean' },
  cameraResolution: { type: 'number' },
  jpgQuality: { type: 'number' },
  vidQuality: { type: 'number' },
}

/** Of what stands in a project: for itself, or in the template of its assets. */
export const PARENT_PROJECT: Record<string, Field> = {
  assetSpecific: { type: 'boolean', start: false, isLasting: true },
  project: { type: 'link', to: 'projects', from: 'projectId', required: true, isLasting: true },
  org: { type: 'id', to: 'organizations', from: 'orgId', required: true, isLasting: true },
}
