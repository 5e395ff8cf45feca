/** A ticket that this phone has shown opens without a network too, and soon where that is crowded. */
addEventListener('fetch', (event) => {
  if (event.request.method === 'GET') event.respondWith(answer(event.request));
});

async function answer(request) {
  const kept = await caches.match(new URL(request.url).pathname, { ignoreVary: true });
  const fresh = fetch(request);
  if (!kept) return fresh;
  const patience = new Promise((resolve) => setTimeout(resolve, 3000, kept));
  return Promise.race([fresh.then((page) => (page.status < 500 ? page : kept)).catch(() => kept), patience]);
}
