/** Says a text aloud, where the phone has a voice for its language. */
export function speak(text: string, language: string): void {
  const voice = globalThis.speechSynthesis?.getVoices().find((each) => each.lang.startsWith(language));
  if (!voice) return;
  const words = new SpeechSynthesisUtterance(text.replace(/\p{Extended_Pictographic}\uFE0F?/gu, ''));
  words.voice = voice;
  words.lang = voice.lang;
  speechSynthesis.speak(words);
}
