import { useEffect, useState } from 'react'
import { userScope } from '~/core/userScope'
import { useBack, usePage } from '~/navigation/usePage'
import { platform } from '~/platform/current'
import { showToast } from '~/ui/feedback/toast'
import { useGuarded } from '~/ui/useGuarded'
import type { SharePublishDraft } from '../SharePublishDraft'
import { askAboutSentPosts, turnOfPublishing } from './askAboutSentPosts'
import { DraftKeeper } from './DraftKeeper'
import { imageItem, MAX_PICTURES, type PublishForm } from './PublishForm'
import { PublishFormNotifier } from './PublishFormNotifier'
import { submitPost } from './submitPost'
import { nameCircle, UNNAMED } from './topic/nameCircle'
import { TopicsNotifier } from './topic/TopicsNotifier'

export interface PublishStart {
  /** The circle from which the page was opened. */
  groupId: number | null
  groupName: string
  /** Words and pictures that the user shares as a post. */
  draft: SharePublishDraft | null
}

/** The form for a new post, what it begins with, and what happens when the user leaves it. */
export function usePublishForm(start: PublishStart) {
  const { signal, pop } = usePage()
  const [{ form, topics, drafts }] = useState(() => {
    const form = new PublishFormNotifier(firstForm(start))
    return { form, topics: new TopicsNotifier(signal), drafts: new DraftKeeper(form) }
  })
  const isShared = start.draft !== null
  useEffect(() => {
    topics.start()
    if (!isShared) void drafts.restore(signal)
  }, [topics, drafts, isShared, signal])

  const { groupId } = start
  useEffect(() => {
    if (groupId && form.state.topic === UNNAMED) nameCircle(form, groupId, signal)
  }, [form, groupId, signal])

  useEffect(() => {
    platform.turns.take(turnOfPublishing(), signal)
    return () => void askAboutSentPosts(userScope.signal)
  }, [signal])

  const [publish, publishing] = useGuarded(async () => {
    if (!(await submitPost(form, signal)) || signal.aborted) return
    void drafts.discard()
    showToast('发布成功,等待系统审核')
    pop(true)
  })
  const [leave] = useGuarded(async () => {
    if (await drafts.leave(signal)) pop()
  })
  useBack(() => {
    void leave()
    return true
  })
  return { form, topics, publish, publishing, leave }
}

/** The form as the page opens. Shared pictures must be files of this run of the app; others are left out. */
function firstForm({ groupId, groupName, draft }: PublishStart): Partial<PublishForm> {
  const images = draft?.imagePaths.filter((path) => platform.files.url(path)).slice(0, MAX_PICTURES) ?? []
  return {
    content: draft?.content ?? '',
    images: images.map((path) => imageItem(path)),
    topic: groupId && groupId > 0 ? (groupName ? { id: groupId, name: groupName } : UNNAMED) : null,
  }
}
