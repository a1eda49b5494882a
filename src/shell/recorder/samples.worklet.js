// Runs on the browser's audio thread and hands the microphone's samples straight to the encoder, past the page.
/* global AudioWorkletProcessor, registerProcessor */
registerProcessor(
  'samples',
  class extends AudioWorkletProcessor {
    constructor() {
      super()
      // The first message brings the encoder's port. The second ends the recording: the end goes through the same port
      // as the samples, so that it cannot overtake them.
      this.port.onmessage = ({ ports: [encoder] }) => {
        this.encoder?.postMessage(null)
        this.encoder = encoder
      }
    }

    process([[samples]]) {
      if (samples) this.encoder?.postMessage(samples)
      return true
    }
  },
)
