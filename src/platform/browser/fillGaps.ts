// Functions that the app uses and some of its browsers lack: Chromium has the first from 120 on, the second from 116.

URL.canParse ??= (address, base) => {
  try {
    return Boolean(new URL(address, base))
  } catch {
    return false
  }
}

AbortSignal.any ??= (signals) => {
  const any = new AbortController()
  for (const one of signals) {
    if (one.aborted) any.abort(one.reason)
    one.addEventListener('abort', () => any.abort(one.reason), { signal: any.signal })
  }
  return any.signal
}

export {}
