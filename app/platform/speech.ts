/** Says a text aloud, where the phone has a voice for its language. */
export function speak(text: string, language: string): void {
  const voices = globalThis.speechSynthesis?.getVoices();
  // They arrive a moment after they are first asked for.
  if (voices?.length === 0)
    speechSynthesis.addEventListener('voiceschanged', () => speak(text, language), { once: true });
  const voice = voices?.find((each) => each.lang.startsWith(language));
  if (!voice) return;
  const words = new SpeechSynthesisUtterance(text.replace(/\p{Extended_Pictographic}\uFE0F?/gu, ''));
  words.voice = voice;
  words.lang = voice.lang;
  speechSynthesis.speak(words);
}
