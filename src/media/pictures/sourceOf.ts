import { platform } from '~/platform/current'

/** Gives a name that stays the same whenever the picture is picked. Browsers give it a new path each time. */
export async function sourceOf(path: string): Promise<string> {
  const file = await platform.files.read(path)
  return file instanceof File ? `${file.name} ${file.size} ${file.lastModified}` : path
}
