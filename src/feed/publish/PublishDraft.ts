import { parseJsonMap } from '~/core/json'
import { KeyValueStore } from '~/core/KeyValueStore'
import { intOrNull, jsonBool, list, maybe, type RecordOf, real, record, text } from '~/core/record'
import { userIdProvider } from '~/core/session'
import { existingFiles } from '~/media/existingFiles'
import { forgetFile } from '~/media/forgetFile'
import { platform } from '~/platform/current'
import { log } from '~/platform/log'
import { imageItem, type PublishForm } from './PublishForm'

const DRAFT = 'pub_state_draft'
/** The key for the id of the draft's author. No other user of this phone gets to see the draft. */
const OWNER = 'pub_state_draft_owner'

/** A post that the user wants to finish later. Only one is kept. */
export const PublishDraft = record('PublishDraft', {
  content: text(),
  imagePaths: list(text()),
  videoPath: maybe(text()),
  videoCoverPath: maybe(text()),
  groupId: intOrNull(),
  groupName: maybe(text()),
  headRealPeople: jsonBool(),
  location: text(),
  city: text(),
  lat: maybe(real()),
  lng: maybe(real()),
})
export type PublishDraft = RecordOf<typeof PublishDraft>

/** Stores the form in place of the last draft: always its words, and its files as far as there is room. */
export async function saveDraft(form: PublishForm): Promise<void> {
  const before = filesOf(ownDraft())
  const draft = draftOf(form)
  const files = filesOf(draft)
  const written = KeyValueStore.current.writeAll({
    [DRAFT]: JSON.stringify(PublishDraft.write(draft)),
    [OWNER]: userIdProvider.state ?? 0,
  })
  const keep = files.filter((path) => !before.includes(path)).map((path) => platform.files.keep(path))
  for (const result of await Promise.allSettled([written, ...keep])) {
    if (result.status === 'rejected') log.error('草稿保存失败: ', result.reason)
  }
  before.filter((path) => !files.includes(path)).forEach(forgetFile)
}

export async function clearDraft(): Promise<void> {
  const draft = ownDraft()
  if (!draft) return
  try {
    await Promise.all([DRAFT, OWNER].map((key) => KeyValueStore.current.remove(key)))
    filesOf(draft).forEach(forgetFile)
  } catch (error) {
    log.error('草稿删除失败: ', error)
  }
}

/** Gives the user's stored draft, without files that are gone; null when there is no draft. */
export async function readDraft(): Promise<Partial<PublishForm> | null> {
  const draft = ownDraft()
  if (!draft) return null
  const images = await existingFiles(draft.imagePaths)
  const [video] = await existingFiles([draft.videoPath ?? ''])
  const [cover = ''] = await existingFiles([draft.videoCoverPath ?? ''])
  const { content, groupId, groupName, headRealPeople, location, city, lat, lng } = draft
  const position = lat !== null && lng !== null ? { latitude: lat, longitude: lng } : null
  return {
    content,
    images: video ? [] : images.map((path) => imageItem(path)),
    film: video ? { path: video, cover } : null,
    topic: groupName ? { id: groupId, name: groupName } : null,
    headRealPeople,
    place: location ? { location, city, position } : null,
    city,
  }
}

/** The paths of the draft's files. */
export const draftPaths = (): string[] => filesOf(ownDraft())

function draftOf({ content, images, film, topic, headRealPeople, place, city }: PublishForm): PublishDraft {
  return PublishDraft.make({
    content,
    imagePaths: images.map(({ path }) => path),
    videoPath: film?.path ?? null,
    videoCoverPath: film?.cover ?? null,
    groupId: topic?.id ?? null,
    groupName: topic?.name || null,
    headRealPeople,
    location: place?.location ?? '',
    city: place ? place.city : city,
    lat: place?.position?.latitude ?? null,
    lng: place?.position?.longitude ?? null,
  })
}

function ownDraft(): PublishDraft | null {
  const store = KeyValueStore.current
  const json = parseJsonMap(store.readString(DRAFT))
  return json && store.readInt(OWNER) === userIdProvider.state ? PublishDraft.read(json) : null
}

const filesOf = (draft: PublishDraft | null): string[] =>
  draft ? [...draft.imagePaths, draft.videoPath ?? '', draft.videoCoverPath ?? ''].filter(Boolean) : []
