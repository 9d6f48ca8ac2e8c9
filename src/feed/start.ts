import { moments } from '~/core/moments'
import { askAboutSentPosts } from './publish/askAboutSentPosts'

export function start({ signal }: { signal: AbortSignal }): void {
  const ask = () => askAboutSentPosts(signal)
  moments.networkBack.add(ask, { signal })
  void ask()
}
