import { createRoot } from 'react-dom/client'
import { AppFrame } from '~/ui/AppFrame'
import { PagedListNotifier } from '~/ui/lists/PagedListNotifier'
import { PagedListView } from '~/ui/lists/PagedListView'
import { AvatarView } from '~/ui/pictures/AvatarView'

const list = new PagedListNotifier({
  signal: new AbortController().signal,
  identity: (row: { id: number }) => row.id,
  fetch: async () => ({
    items: Array.from({ length: 10_000 }, (_, id) => ({ id })),
    hasMore: false,
    offset: 0,
  }),
})

createRoot(document.getElementById('root')!).render(
  <AppFrame>
    <PagedListView list={list} padding={{ side: 16 }} gap={8}>
      {({ id }) => (
        <div data-row style={{ display: 'flex', gap: 12, minHeight: 64 + (id % 4) * 10 }}>
          <AvatarView url="" size={48} />
          <p>
            小满 {id}
            <br />
            想找人一起去看海
          </p>
        </div>
      )}
    </PagedListView>
  </AppFrame>,
)

declare global {
  interface Window {
    measure(): Promise<{ rows: number; frames: number[] }>
  }
}

/** Four seconds of fast scrolling: the most rows in the document, and the time of each frame. */
window.measure = async () => {
  const area = document.querySelector('[data-row]')?.closest('[data-scroller]')
  if (!area) throw new Error('Nothing scrolls')
  const frame = () => new Promise<number>((next) => requestAnimationFrame(next))
  const frames: number[] = []
  let rows = 0
  let before = await frame()
  for (let step = 0; step < 240; step++) {
    area.scrollTop += 120
    const now = await frame()
    frames.push(now - before)
    before = now
    rows = Math.max(rows, document.querySelectorAll('[data-row]').length)
  }
  if (area.scrollTop < 20_000) throw new Error('The list did not scroll')
  return { rows, frames }
}
