import { parseJsonMap } from '~/core/json'
import { KeyValueStore } from '~/core/KeyValueStore'
import { intOrNull, jsonBool, list, maybe, type RecordOf, real, record, text } from '~/core/record'
import { userIdProvider } from '~/core/session'
import { existingFiles } from '~/media/existingFiles'
import { forgetFile } from '~/media/forgetFile'
import { platform } from '~/platform/current'
import { log } from '~/platform/log'
import { imageItem, type PublishForm } from './PublishForm'

/**
 * The key of the user's own draft. Earlier versions kept one draft for all users of the phone, with its author's id
 * beside it: that author's drafts stay there.
 */
function draftKey(): string {
  const userId = userIdProvider.state
  const isOfEarlier = KeyValueStore.current.readInt('pub_state_draft_owner') === userId
  return isOfEarlier ? 'pub_state_draft' : `pub_state_draft_${userId}`
}

/** A post that the user wants to finish later. Each user of the phone has one. */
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
  const written = KeyValueStore.current.write(draftKey(), JSON.stringify(PublishDraft.write(draft)))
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
    await KeyValueStore.current.remove(draftKey())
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
  const json = parseJsonMap(KeyValueStore.current.readString(draftKey()))
  return json && PublishDraft.read(json)
}

const filesOf = (draft: PublishDraft | null): string[] =>
  draft ? [...draft.imagePaths, draft.videoPath ?? '', draft.videoCoverPath ?? ''].filter(Boolean) : []
