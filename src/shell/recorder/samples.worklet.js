// Runs on the browser's audio thread, and sends the microphone's samples straight to the encoder.
/* global AudioWorkletProcessor, registerProcessor */
registerProcessor(
  'samples',
  class extends AudioWorkletProcessor {
    constructor() {
      super()
      // The first message brings the encoder's port, the second ends the recording. The end also goes through that
      // port, so that it cannot overtake the samples.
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
