import { readFile } from 'node:fs/promises'
import { basename } from 'node:path'
import { stories } from '../../../art/stories/index.mjs'
import { makeStories, type StoryText, storyFile } from '../../../art/stories/makeStories.mjs'
import type { StoredObject } from '../../ObjectStore'

/** A story with its sound and subtitles, which `npm start` has made. */
export interface ToldStory extends StoryText {
  readonly ms: number
  readonly subtitle: readonly { readonly play: number; readonly end: number; readonly subtitle: string }[]
  /** The path of the story's files, without their extension. */
  readonly file: string
  /**
   * The name of the files in addresses. The name changes with the story, so that no old sound plays with new subtitles.
   */
  readonly fileName: string
}

let told: Promise<ReadonlyMap<number, ToldStory>> | null = null

export function toldStories(): Promise<ReadonlyMap<number, ToldStory>> {
  told ??= readAll()
  return told
}

async function readAll(): Promise<ReadonlyMap<number, ToldStory>> {
  await makeStories()
  const entries = stories.map(async (story) => {
    const file = storyFile(story)
    const { ms, subtitle } = JSON.parse(await readFile(`${file}.json`, 'utf8'))
    return [story.id, { ...story, ms, subtitle, file, fileName: basename(file) }] as const
  })
  return new Map(await Promise.all(entries))
}

const types: Readonly<Record<string, string>> = { mp3: 'audio/mpeg', webp: 'image/webp' }
const files = new Map<string, Promise<StoredObject>>()

/** The sound or the cover of a story. Players ask for the sound piece by piece. */
export async function storyMedia(name: string): Promise<StoredObject | null> {
  const [fileName = '', extension = ''] = name.split('.')
  const story = [...(await toldStories()).values()].find((one) => one.fileName === fileName)
  const type = types[extension]
  if (!story || !type) return null
  const known = files.get(name) ?? readFile(`${story.file}.${extension}`).then((bytes) => ({ type, bytes }))
  files.set(name, known)
  return known
}
