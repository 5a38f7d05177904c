/*
 * Parses version texts and puts them in order, so that a client can be held against published
 * versions.
 */
import { naturalCompare } from '~/core-utilities/lists'

/**
 * All three numbers are required, so "7.2" does not match, and neither does a build with a dot, as
 * in "7.3.0+b.7".
 */
const VERSION = /^(\d+)\.(\d+)\.(\d+)(?:-([\da-z-]+(?:\.[\da-z-]+)*))?(?:\+[\da-z-]+)?$/i

interface ParsedVersion {
  major: number
  minor: number
  patch: number
  /** What follows the "-", without the build. */
  prerelease: string | null
  toString(): string
}

export function Version(text: string): ParsedVersion {
  const match = VERSION.exec(text)
  if (!match) throw new Error(`"${text}" is no version`)
  const [major, minor, patch] = match.slice(1, 4).map(Number) as [number, number, number]
  return { major, minor, patch, prerelease: match[4] ?? null, toString: () => text }
}

/** 1 when the first version is newer, -1 when it is older; the build says nothing. */
export function compareVersions(first: ParsedVersion, second: ParsedVersion) {
  for (const part of ['major', 'minor', 'patch'] as const)
    if (first[part] !== second[part]) return first[part] > second[part] ? 1 : -1
  // Also covers two releases, where both are null. Past this, a release outranks its own
  // prerelease: 1.2.1 is newer than 1.2.1-beta.
  if (first.prerelease === second.prerelease) return 0
  if (first.prerelease === null) return 1
  if (second.prerelease === null) return -1
  return naturalCompare(first.prerelease, second.prerelease, true, true)
}
