// Runs in the sound's thread. It passes the samples on to the port that comes with "begin", and
// after "end" a null.

// the globals of a worklet are not in the standard types
declare const AudioWorkletProcessor: new () => { readonly port: MessagePort }
declare function registerProcessor(name: string, processor: new () => unknown): void

class VoiceTap extends AudioWorkletProcessor {
  private encoder: MessagePort | undefined

  constructor() {
    super()
    this.port.addEventListener('message', ({ ports }) => {
      this.encoder?.postMessage(null, [])
      this.encoder = ports[0]
    })
    this.port.start()
  }

  process([input]: Float32Array[][]): boolean {
    if (input?.[0]) this.encoder?.postMessage(input[0], [])
    return true
  }
}

registerProcessor('voice', VoiceTap)
