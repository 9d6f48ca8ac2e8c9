import { platform } from '~/platform/current'

/** Gives the paths whose files are still there, after a new start of the app. */
export async function existingFiles(paths: readonly string[]): Promise<string[]> {
  const files = await Promise.all(paths.map((path) => path && platform.files.read(path)))
  return paths.filter((_, i) => files[i])
}
