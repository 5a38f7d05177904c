import { getExtension } from '~/core-utilities/lists/file-utilities'

/** The name under which a requirement's file is shown and downloaded. */
export function getRequirementFileName(
  requirement: { name?: string } | null | undefined,
  file: { name?: string },
) {
  const name = requirement?.name ?? 'file'
  const extension = getExtension(file.name)
  return extension ? `${name}.${extension}` : name
}
