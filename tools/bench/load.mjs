/*
 * Fifty loops share one keep-alive agent, and each asks again once its answer has ended; a failed
 * one ends the run with an error.
 */
import { Agent, get } from 'node:http';

/** Asks one address over 50 connections for some seconds; prints the answers a second. */
const [url, token, seconds] = process.argv.slice(2);
const agent = new Agent({ keepAlive: true, maxSockets: 50 });
const ends = Date.now() + Number(seconds) * 1000;
let answers = 0;
const ask = () =>
  new Promise((done, fail) => {
    get(url, { agent, headers: { authorization: `Bearer ${token}` } }, (response) => {
      if (response.statusCode !== 200) fail(new Error(`Status ${response.statusCode}`));
      // Without `resume` the unread body would hold back `end`, and the loop would hang.
      response.resume().on('end', done);
    }).on('error', fail);
  });
await Promise.all(
  Array.from({ length: 50 }, async () => {
    while (Date.now() < ends) {
      await ask();
      answers++;
    }
  }),
);
console.log(Math.round(answers / Number(seconds)));
agent.destroy();
