/*
 * Decides which extra fields the editor shows for a kind of work, from one fixed table that is
 * read through `asksFor`.
 */
import type { PortfolioKind } from '../../../common/account/portfolio';

/** What the editor asks for beside the picture, title, description and visibility that every work has. */
type Part = 'subtitle' | 'years' | 'current' | 'album' | 'images' | 'video' | 'links';

/**
 * The `Record` type demands a row for every `PortfolioKind`, so a new kind does not compile until
 * it has one.
 */
const parts: Record<PortfolioKind, readonly Part[]> = {
  experience: ['subtitle', 'years', 'current', 'images', 'video', 'links'],
  book: ['subtitle', 'years', 'images', 'video', 'links'],
  company: ['subtitle', 'years', 'current', 'images', 'video', 'links'],
  training: ['subtitle', 'years', 'images', 'video', 'links'],
  product: ['subtitle', 'years', 'images', 'video', 'links'],
  award: ['subtitle', 'years', 'images', 'video', 'links'],
  media: ['subtitle', 'years', 'images', 'video', 'links'],
  family: ['images', 'video'],
  photo: ['album'],
  video: ['album', 'images', 'video', 'links'],
  post: ['subtitle', 'images', 'video', 'links'],
};

/**
 * A kind without a row gives false instead of an error. For 'book', 'years' is true and 'current'
 * is false.
 */
export const asksFor = (kind: string, part: Part): boolean => parts[kind as PortfolioKind]?.includes(part) ?? false;
