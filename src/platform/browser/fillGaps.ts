// Functions that the app uses and some of its browsers lack: Chromium has the first from 120 on, the second from 116,
// Safari the third from 17.2 on.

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

CanvasRenderingContext2D.prototype.reset ??= function () {
  // A canvas that gets a size begins anew, also when it has that size already.
  Object.assign(this.canvas, { width: this.canvas.width })
}

export {}
