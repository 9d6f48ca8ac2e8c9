import { platform } from '~/platform/current'

/** The same for the same picture, however often it is picked: browsers give a file a new path each time. */
export async function sourceOf(path: string): Promise<string> {
  const file = await platform.files.read(path)
  return file instanceof File ? `${file.name} ${file.size} ${file.lastModified}` : path
}
