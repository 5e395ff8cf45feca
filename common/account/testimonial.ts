import { choice, type FieldsOf, file, text } from '../fields';
import { profileFields } from './profile';

/** What somebody says of a member. */
export const saidFields = {
  kind: choice(['text', 'audio', 'video'], 'text'),
  author_name: text(100),
  author_title: text(100),
  rating: choice([1, 2, 3, 4, 5], 5),
  body: text(5000),
};
/** As a member enters it for them, with files that were uploaded before. */
export const testimonialFields = { ...saidFields, author_photo: file(), media_url: file() };
/** As visitors leave it on the member's page; their files come with it. */
export const visitorsTestimonialFields = { ...saidFields, author_phone: profileFields.phone };

export interface PageTestimonial extends FieldsOf<typeof saidFields> {
  id: number;
  status: 'pending' | 'approved';
  author_phone: string;
  author_photo: string;
  /** The recording or film. */
  media: string;
}
