import { Value } from '~/core/Notifier'
import { ApiError } from '~/net/ApiError'
import { log } from '~/platform/log'
import { tellFailure } from '~/ui/feedback/errors'
import { type LoadingOverlay, showLoadingOverlay } from '~/ui/feedback/loading'
import { showToast } from '~/ui/feedback/toast'
import { postSquare } from '../state/PostSquareNotifier'
import { type PublishForm, pathsOf } from './PublishForm'
import type { PublishFormNotifier } from './PublishFormNotifier'
import { type PublishPostRequest, type PublishPostResult, publishApi } from './publishApi'
import { attachUploadKeys, markRefusedImages, normalizeMediaKey, resetImageItems } from './refusedPictures'
import { findSentPost, sentPosts, takeBackSentPost, tellForm, UnknownOutcomeError } from './sentPosts'
import { NoCoverError, uploadFilm, uploadImages } from './uploadMedia'

const WAIT = '请稍后...'

/**
 * Uploads the form's files, publishes the post, and shows it among the latest posts. Gives whether the post is known to
 * be published; if not, the user has been told why, and the form shows what the service refuses.
 */
export async function submitPost(form: PublishFormNotifier, page: AbortSignal): Promise<boolean> {
  const { images, film } = form.state
  if (images.length === 0 && !film) {
    showToast('请先选择图片或者视频后再提交')
    return false
  }
  const upload = new AbortController()
  const signal = AbortSignal.any([page, upload.signal])
  const progress = new Value<LoadingOverlay>({ text: WAIT })
  const showProgress = (part: number) =>
    progress.set({ text: `${WAIT} ${Math.floor(part * 100)}%`, onCancel: () => upload.abort() })
  form.change({ refusedWords: [], images: resetImageItems(images) })
  showProgress(0)
  const overlay = showLoadingOverlay(progress, page)
  try {
    const { keys, media } = film
      ? await uploadFilm(film, signal, showProgress)
      : await uploadImages(images, signal, showProgress)
    signal.throwIfAborted()
    progress.set({ text: WAIT })
    form.change({ images: attachUploadKeys(form.state.images, keys) })
    const isPublished = takeAnswer(form, await send(form, media, keys[0] ?? '', page))
    if (isPublished) void postSquare().lists.latest.reloadChanged()
    return isPublished
  } catch (error) {
    const saysWhy = error instanceof NoCoverError || error instanceof UnknownOutcomeError
    tellFailure(error, saysWhy ? '' : '发布失败', page)
    return false
  } finally {
    overlay.close()
  }
}

/** Sends the post so that it is published only once, even when answers are lost. */
async function send(
  form: PublishFormNotifier,
  media: Partial<PublishPostRequest>,
  key: string,
  signal: AbortSignal,
): Promise<PublishPostResult | 'published'> {
  for (const before of sentPosts.of(form.state)) await takeBackSentPost(before, signal)
  const post = { id: normalizeMediaKey(key), path: pathsOf(form.state)[0] ?? '', form: tellForm(form.state) }
  // Stored before the request goes out, since the app may end before the answer comes.
  await sentPosts.add(post)
  let answer: PublishPostResult | 'published' = 'published'
  try {
    answer = await publishApi.publishPost({ ...requestOf(form.state), ...media }, { signal })
  } catch (error) {
    signal.throwIfAborted()
    if (error instanceof ApiError) await sentPosts.remove(post)
    if (error instanceof ApiError || !(await findSentPost(post, signal))) throw error
  }
  await sentPosts.remove(post)
  return answer
}

function takeAnswer(form: PublishFormNotifier, answer: PublishPostResult | 'published'): boolean {
  if (answer === 'published' || answer.result) return true
  const { failPicList, failText, message } = answer
  const images = markRefusedImages(form.state.images, failPicList)
  const matchedKeys = images.filter(({ flagged }) => flagged).map(({ uploadKey }) => uploadKey)
  log(`发布失败匹配信息: rawFailPicList=${failPicList}, matchedKeys=${matchedKeys}, failText=${failText}`)
  form.change({ images, refusedWords: failText })
  showToast(message || '发布失败')
  return false
}

/** Makes the request from the form. A position is sent only as part of a place that the user has chosen. */
export function requestOf({ content, topic, headRealPeople, place }: PublishForm): PublishPostRequest {
  return {
    content: content.trim(),
    ...(topic?.id && { groupId: topic.id }),
    headRealPeople: headRealPeople ? 'true' : 'false',
    ...(place && {
      location: place.location,
      ...(place.city && { city: place.city }),
      ...(place.position && { lat: place.position.latitude, lng: place.position.longitude }),
    }),
  }
}
