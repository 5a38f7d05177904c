import { getExtension } from '~/core-utilities/file-names'

/** The name under which a requirement's file is shown and downloaded. */
export function getRequirementFileName(
  requirement: { name?: string } | null | undefined,
  file: { name?: string },
) {
  const name = requirement?.name ?? 'file'
  const extension = getExtension(file.name)
  return extension ? `${name}.${extension}` : name
}
