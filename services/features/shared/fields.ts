import { randomInt } from 'node:crypto'
import type { Field } from '../../model'

const AVATAR_COLORS = Array.from({ length: 14 }, (_, color) => color)
export const isColor = (value: unknown) => AVATAR_COLORS.some((color) => color === value)
export const randomColor = () => randomInt(AVATAR_COLORS.length)

export const ORGANIZATION: Field = {
  type: 'link',
  to: 'organizations',
  from: 'orgId',
  required: true,
  isLasting: true,
}

export const AVATAR_FIELDS: Record<string, Field> = {
  avatar: { type: 'link', to: 'file-metadata' },
  avc: { type: 'number', among: AVATAR_COLORS, start: randomColor },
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
