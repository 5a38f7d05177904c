/** What a project or an organization may impose on the cameras of its members. */
interface CameraOverride {
  overrideCameraSettings?: boolean | null
  cameraResolution?: number | null
  jpgQuality?: number | null
  vidQuality?: number | null
}

interface CameraSettings {
  cameraResolution?: number
  jpgQuality?: number
  vidQuality?: number
}

const MEMBERS = ['cameraResolution', 'jpgQuality', 'vidQuality'] as const

/** Each member comes from the first source that holds a number for it. */
export const mergeCameraSettings = (
  sources: readonly Omit<CameraOverride, 'overrideCameraSettings'>[],
) =>
  Object.fromEntries(
    MEMBERS.flatMap((member) => {
      const source = sources.find((candidate) => typeof candidate[member] === 'number')
      return source ? [[member, source[member]]] : []
    }),
  ) as CameraSettings

interface CurrentModel {
  project?: CameraOverride | null
  organization?: CameraOverride | null
}

/** The current project and organization, when they impose their own settings. */
export function findCameraOverrides(rootState: object): CameraOverride[] {
  const { project, organization } = (rootState as { model?: CurrentModel }).model ?? {}
  return [project, organization].filter(
    (source) => source?.overrideCameraSettings === true,
  ) as CameraOverride[]
}
