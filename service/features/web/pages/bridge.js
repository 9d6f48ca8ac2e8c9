// `app` lets a web page of the service speak with the app that shows it. Outside the app every answer is null.
//
//   const userId = await app.ask('getUserId')
//   app.act('jumpToActivity', { url })
//   const { coins } = await app.post('h5/recharge/packs')
window.app = (() => {
  const BRIDGE = '__mirvaneStandardBridge__'
  const calls = new Map()
  let lastId = 0
  let port = null
  let found
  const ready = new Promise((resolve) => {
    found = resolve
  })

  const connect = () => parent !== window && parent.postMessage(BRIDGE, '*')
  const introduce = () => port?.postMessage({ title: document.title, address: location.href })

  addEventListener('message', ({ data, source, ports }) => {
    if (data !== BRIDGE || source !== parent || !ports[0]) return
    port = ports[0]
    port.onmessage = ({ data: { id, ok, data, error, reload } }) => {
      if (reload) return location.reload()
      const call = calls.get(id)
      calls.delete(id)
      if (ok) call?.resolve(data)
      else call?.reject(new Error(error))
    }
    delete window.android
    window[BRIDGE] = true
    introduce()
    found()
  })
  addEventListener('load', introduce)
  addEventListener('pagehide', () => port?.postMessage({ leaving: true }))
  addEventListener('pageshow', ({ persisted }) => persisted && connect())
  connect()
  setTimeout(found, 1000)

  async function ask(handler, ...args) {
    await ready
    if (!port) return null
    return new Promise((resolve, reject) => {
      const id = ++lastId
      calls.set(id, { resolve, reject })
      port.postMessage({ id, handler, args })
    })
  }
  const act = (action, param = {}) => ask('perFormAppAction', { action, param })

  /**
   * Asks the service, in the name of the user who is logged in in the app. Fails with words for the user; the cause is the
   * service's answer, if one has come.
   */
  async function post(path, body = {}) {
    const device = JSON.parse((await ask('getMobileDeviceInfo')) ?? '{}')
    const common = Object.entries(device).map(([name, value]) => `${name}=${encodeURIComponent(value)}`)
    const headers = { 'content-type': 'application/json', 'x-inf': common.join('&') }
    const request = { method: 'POST', headers, body: JSON.stringify(body) }
    // What the browser says of a lost request or a broken answer is English.
    const answer = await fetch(`/api/${path}`, request)
      .then((response) => response.json())
      .catch(() => null)
    if (answer?.code !== 200)
      throw new Error(answer?.message || '网络连接失败，请稍后再试', { cause: answer })
    return answer.data
  }

  // The app opens the links that lead out of it.
  addEventListener('click', (event) => {
    const link = event.target.closest?.('a[href]')
    if (!link || (link.target !== '_blank' && /^https?:$/.test(link.protocol))) return
    event.preventDefault()
    void act('openUrlByBrowser', { url: link.href })
  })
  // A button may name its action: <button data-action="commonShare" data-param='{"relateId":"7"}'>
  addEventListener('click', ({ target }) => {
    const { action, param = '{}' } = target.closest?.('[data-action]')?.dataset ?? {}
    if (action) void act(action, JSON.parse(param))
  })

  ask('getMobileDeviceInfo')
    .then((info) => {
      if (info && JSON.parse(info).p?.startsWith('N')) document.documentElement.dataset.edition = 'nolo'
    })
    .catch(() => {})

  return { ask, act, post }
})()
