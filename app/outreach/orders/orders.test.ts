/*
 * Runs the orders' parsing, screen state and home banner against a test server, with the sheets
 * and the clipboard replaced by mocks. Server and login are set up once, before the tests, so an
 * order decided in one test stays decided for those after it, and their sequence matters. A mocked
 * sheet plays the member: its implementation calls save as a real sheet would and returns the
 * answer.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { formatEtb } from '../../../common/money';
import { startTestServer } from '../../../server/core/testServer';
import { apiClient } from '../../core/api';
import { setAppLanguage } from '../../core/language';
import { createState, Page } from '../../core/page';
import { login } from '../../core/session';
import { snack } from '../../core/snack';
import {
  fetchPresentationOrders,
  isOrderUndecided,
  orderTimeLeft,
  parsePresentationOrder,
  rejectingPresentationOrder,
  shownStatus,
} from './orders';
import { PresentationOrdersBannerState } from './PresentationOrdersBanner';
import { PresentationOrdersAdminScreenState } from './PresentationOrdersScreen.state';
import { askOrderText, pickOrderBranch, showTelegramSteps } from './sheets';

// Vitest lifts this above the imports, so the screen's state gets these mocks too. Without an
// implementation they return undefined, which stands for a sheet closed without an answer.
vi.mock('./sheets', () => ({ askOrderText: vi.fn(), pickOrderBranch: vi.fn(), showTelegramSteps: vi.fn() }));
const copied = vi.fn();
beforeEach(() => void vi.stubGlobal('navigator', { clipboard: { writeText: copied } }));

/**
 * The sequence counts: the base needs the server's address, and login needs the base. English is
 * set because tests below compare messages such as 'Rejected'.
 */
const { address } = await startTestServer();
apiClient.base = `${address}/api`;
setAppLanguage('en');
await login('ibo', 'demo1234');

const pages: Page<any>[] = [];
// splice(0) empties the array as it hands the pages over, so none is closed twice. clearAllMocks
// forgets the calls but keeps implementations: a mockImplementation set in one test still works in
// the next.
afterEach(() => {
  for (const page of pages.splice(0)) page.closed();
  vi.useRealTimers();
  vi.clearAllMocks();
});
/**
 * Resolves after start, so the first list has been read. Without an orderId no order is asked for
 * by name.
 */
async function open(orderId?: number) {
  const page = new Page({ orderId });
  pages.push(page);
  const state = createState(PresentationOrdersAdminScreenState, page);
  await state.start();
  return state;
}

test.each([
  [1500, '1,500 ETB'],
  [99.5, '99.50 ETB'],
  [1234567.25, '1,234,567.25 ETB'],
  [0, '0 ETB'],
])('%d is %s', (amount, expected) => expect(formatEtb(amount)).toBe(expected));

test('an order whose time is over is shown as expired, and can still be decided', () => {
  const order = parsePresentationOrder({ status: 'pending', remaining_sec: 60 });
  // 60 seconds become expires_at = now + 60000. One second before that 1000 ms are left; at
  // expires_at itself 0 are left, which already counts as expired, while the stored status is
  // still 'pending' and so undecided.
  expect([shownStatus(order), orderTimeLeft(order, order.expires_at - 1000)]).toEqual(['pending', 1000]);
  expect([shownStatus(order, order.expires_at), isOrderUndecided(order)]).toEqual(['expired', true]);
  expect(parsePresentationOrder(null)).toMatchObject({ id: 0, currency: 'ETB', receipt_is_pdf: false });
});

test('an order that a notification names stands above a list without it, until it is decided', async () => {
  // The closed tab holds rejected orders as well; the filter leaves those whose time ran out
  // without a decision.
  const [expired] = (await fetchPresentationOrders('closed')).orders.filter(isOrderUndecided);
  const state = await open(expired?.id);
  expect(state.pinned).toMatchObject({ id: expired?.id, status: 'expired' });
  await state.choose({ tab: 'closed' });
  expect([state.pinned, state.list.orders.map(({ id }) => id)]).toEqual([
    undefined,
    expect.arrayContaining([expired?.id]),
  ]);
  // The first save fails and the second goes through in the same sheet, so one saving function has
  // to bear being called again.
  vi.mocked(askOrderText).mockImplementation(async ({ save }) => {
    await expect(save('x')).rejects.toThrow();
    await save('Not received');
    return true;
  });
  if (expired) await state.onRejectOrder(expired);
  expect([state.focusId, snack.message]).toEqual([0, 'Rejected']);
});

test('what was read is there again without a network', async () => {
  const { list, counts } = await open();
  const away = vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('No connection'));
  const again = await open();
  away.mockRestore();
  // The error proves that the second reading did fail, so its orders can only be kept ones. The
  // last check rules out that two empty lists were compared.
  expect(again.list.loading.error).not.toBe('');
  expect([again.list.orders, again.counts]).toEqual([list.orders, counts]);
  expect(list.orders).not.toEqual([]);
});

test('a late answer for another tab changes nothing', async () => {
  const state = await open();
  // Not awaited here, so both choices are under way together. It is awaited before the checks, so
  // that its answer has had its chance to overwrite the newer tab.
  const late = state.choose({ tab: 'done' });
  await state.choose({ tab: 'closed' });
  await late;
  expect(state.list.tab).toBe('closed');
  expect(state.list.orders.every(({ status }) => ['rejected', 'expired'].includes(status))).toBe(true);
});

test('an order goes to a branch, is approved with its code, and waits no more on the home', async () => {
  const banner = createState(PresentationOrdersBannerState, new Page({}));
  await banner.loadOrdersBanner();
  // Taken out as numbers now, because the same banner is loaded again at the end: approving one
  // order must lower waiting by 1 and leave total as it was.
  const { waiting, total } = banner;
  const state = await open();
  const order = state.list.orders.find(({ status }) => status === 'pending');
  if (!order) throw new Error('the demo has one');
  await state.onForwardOrder(order); // the sheet was closed without a choice
  expect(showTelegramSteps).not.toHaveBeenCalled();
  vi.mocked(pickOrderBranch).mockImplementation(async ([branch]) => branch);
  await state.onForwardOrder(order);
  const [result] = vi.mocked(showTelegramSteps).mock.lastCall ?? [];
  expect(result).toMatchObject({
    share_text: expect.stringContaining(order.ref),
    telegram: state.branches[0]?.telegram,
  });
  expect(copied).toHaveBeenCalledExactlyOnceWith(result?.share_text);
  // Polled, since the list may be brought up to date after onForwardOrder has returned.
  await vi.waitFor(() =>
    expect(state.list.orders).toContainEqual(
      expect.objectContaining({ id: order.id, status: 'forwarded', branch_name: state.branches[0]?.name }),
    ),
  );
  vi.mocked(askOrderText).mockImplementation(async ({ save }) => {
    await save('ADD-12345');
    return true;
  });
  await state.onApproveOrder(order);
  // A code that nobody has sent is taken back, as in the Presentation center.
  await snack.options.action?.run();
  await vi.waitFor(() =>
    expect(state.list.orders).toContainEqual(
      expect.objectContaining({ id: order.id, status: 'forwarded', secret_code: '', can_undo: false }),
    ),
  );
  await state.onApproveOrder(order);
  // The buyer is called now: the order stays in its place until the member goes on.
  const place = state.list.orders.findIndex(({ id }) => id === order.id);
  await state.reloadPresentationOrders();
  expect(state.list.orders[place]).toMatchObject({ id: order.id, status: 'approved', phone: order.phone });
  await state.choose({ tab: 'done' });
  expect(state.list.orders).toContainEqual(expect.objectContaining({ id: order.id, secret_code: 'ADD-12345' }));
  await banner.loadOrdersBanner();
  expect([banner.waiting, banner.total]).toEqual([waiting - 1, total]);
});

test('an order that another phone has decided leaves the list when the member tries to', async () => {
  const state = await open();
  const [order] = state.list.orders;
  if (!order) throw new Error('the demo has one more');
  // Sent past the state, as another phone would do it, so the open list still shows the order as
  // undecided.
  await rejectingPresentationOrder(order)('Not received');
  vi.mocked(askOrderText).mockImplementation(async ({ save }) => {
    await expect(save('ADD-12345')).rejects.toThrow('decided already');
    // The sheet ends without an answer, and still the order must leave the list.
    return undefined;
  });
  await state.onApproveOrder(order);
  await vi.waitFor(() => expect(state.list.orders.map(({ id }) => id)).not.toContain(order.id));
});
