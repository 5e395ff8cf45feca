import { expect, test } from 'vitest';
import { isCorrected } from './corrected';

const task = { priority: 'normal', due_date: '2031-03-05T18:00:00' };
const ticket = (name: string, phone: string, pay_ref: string) => ({ holders: [{ name, phone }], pay_ref });
const long = 'Everybody brings one friend to the training that begins at six';
const poll = { options: ['Yes', 'No'] };

test.each([
  ['a letter', true, { ...task, title: 'Buy mlik' }, { ...task, title: 'Buy milk' }],
  ['a word of a name', true, { title: 'Selam Mene' }, { title: 'Selam Mine' }],
  ['ፊደል', true, { title: 'ወተት ግዛ' }, { title: 'ወተት ግዙ' }],
  ['more words', true, { title: 'Buy milk' }, { title: 'Buy milk and bread for Sunday' }],
  ['its day and choice', true, { ...task, title: 'milk' }, { ...task, title: 'milk', due_date: '2031-03-06T09:00:00' }],
  ['another task', false, { ...task, title: 'Buy milk' }, { ...task, title: 'Call Abebe' }],
  ['another small word', false, { ...task, title: 'milk' }, { ...task, title: 'bread' }],
  [
    'another question with the same answers',
    false,
    { ...poll, question: 'Sunday?' },
    { ...poll, question: 'Who drives?' },
  ],
  ['a wrong phone', true, { name: 'Abebe', phone: '0911556613' }, { name: 'Abebe', phone: '0911556614' }],
  ['a wrong name', true, { name: 'Abebe', phone: '0911556613' }, { name: 'Kebede', phone: '0911556613' }],
  ['another person', false, { name: 'Abebe', phone: '0911556613' }, { name: 'Abeba', phone: '0911556614' }],
  [
    'a friend instead, for the same payment',
    true,
    ticket('Abebe', '0911556613', 'DAY1'),
    ticket('Sara', '0922', 'DAY1'),
  ],
  ['the payment’s number', true, ticket('Abebe', '0911556613', 'DAYONE'), ticket('Abebe', '0911556613', 'DBYONE')],
  [
    'the whole number of the payment',
    true,
    ticket('Abebe', '0911', 'FT1 OF TODAY'),
    ticket('Abebe', '0911', 'DHT82RL'),
  ],
  [
    'a letter of the name and one of the payment’s number',
    true,
    ticket('Rahel Mulugta', '0911556613', 'DHT82RL3YM'),
    ticket('Rahel Mulugeta', '0911556613', 'DHT82RL3YN'),
  ],
  [
    'two typing errors of an account',
    true,
    { bank: 'Awash Bnak', number: '0132001', holder: 'Selam Tadesse' },
    { bank: 'Awash Bank', number: '0132002', holder: 'Selam Tadesse' },
  ],
  [
    'a person’s phone',
    true,
    { full_name: 'Lulit Fikre', phone: '0911000111', city: 'ADAMA' },
    { full_name: 'Lulit Fikre', phone: '0911000122', city: 'ADAMA' },
  ],
  [
    'a newcomer’s phone and e-mail',
    true,
    { full_name: 'Liya Abebe', username: 'liya', phone: '0911000111', email: 'liya@exmple.org' },
    { full_name: 'Liya Abebe', username: 'liya', phone: '0922000222', email: 'liya@example.org' },
  ],
  ['letters of one sound', true, { title: 'ውሃ', account: 'ሳራ' }, { title: 'ዉሃ', account: 'ሣራ' }],
  ['a word of a long text', true, { text: `${long} on Sunday` }, { text: `${long} on Monday` }],
  [
    'the next payment of a family',
    false,
    ticket('Meron Kebede Tessema', '0911', 'FT27001ABCD4'),
    ticket('Dawit Kebede Tessema', '0911', 'FT27001ABCD5'),
  ],
  [
    'the free ticket of somebody with the same phone',
    false,
    { names: ['አበበ ከበደ'], phones: ['0911556613'] },
    { names: ['ሳራ ከበደ'], phones: ['0911556613'] },
  ],
  [
    'somebody of the same age and town',
    false,
    { full_name: 'Abebe Kebede', phone: '0911556613', age: '25', city: 'ADAMA' },
    { full_name: 'Sara Girma', phone: '0922334455', age: '25', city: 'ADAMA' },
  ],
  ['a word in between', true, { text: 'Be kind.' }, { text: 'Be very kind.' }],
  ['another payment for another person', false, ticket('Abebe', '0911', 'DAY1'), ticket('Sara', '0922', 'DAY2')],
])('%s: the same thing is %s', (_, isSame, before, now) => expect(isCorrected(before, now)).toBe(isSame));
