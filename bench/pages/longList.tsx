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
    scrollFast(): Promise<number>
  }
}

/** Scrolls for four seconds. Gives the most rows that were in the document at a time. */
window.scrollFast = async () => {
  const area = document.querySelector('[data-row]')?.closest('[data-scroller]')
  if (!area) throw new Error('Nothing scrolls')
  let rows = 0
  for (let step = 0; step < 240; step++) {
    area.scrollTop += 120
    await new Promise((next) => requestAnimationFrame(next))
    rows = Math.max(rows, document.querySelectorAll('[data-row]').length)
  }
  if (area.scrollTop < 20_000) throw new Error('The list did not scroll')
  return rows
}
