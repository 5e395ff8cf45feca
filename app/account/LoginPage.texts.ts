/*
 * Holds the words of the login page in Amharic, English, Oromo and Tigrinya. The page reads them
 * through `loginText.in` with the language its state holds, so they change as soon as another one
 * is chosen there. The state itself calls `loginText` with just a key for its error messages.
 */
import * as shared from '../../common/sharedWords';
import { textTable } from '../core/language';

/**
 * The page takes its keys from the type of this table, so a renamed key fails to compile there.
 * `unsent` is drawn right behind `offline`, and its "then" means the moment the connection is
 * back, so the two must be reworded together. `enterCode` takes the place of `forgotPassword`
 * while `askedCode()` gives something. `failed` is for errors other than an `ApiException`, which
 * brings its own message.
 */
export const loginText = textTable({
  login: { am: 'ግባ', en: 'Login', om: 'Seeni', ti: 'እቶ' },
  tagline: {
    am: 'ስትራቴጂያዊ የንግድ ማትሪክስ',
    en: 'Strategic Business Matrix',
    om: 'Maatriksii Daldalaa Istiraatejii',
    ti: 'ስትራቴጂያዊ ማትሪክስ ንግዲ',
  },
  emailOrUsername: {
    am: 'ኢሜይል / የተጠቃሚ ስም',
    en: 'EMAIL / USERNAME',
    om: 'IMEEL / MAQAA FAYYADAMAA',
    ti: 'ኢመይል / ስም ተጠቃሚ',
  },
  emailHint: {
    am: 'you@example.org ወይም username',
    en: 'you@example.org or username',
    om: 'you@example.org ykn username',
    ti: 'you@example.org ወይ username',
  },
  password: { am: 'የይለፍ ቃል', en: 'PASSWORD', om: 'JECHA', ti: 'መሕለፊ ቃል' },
  forgotPassword: { am: 'የይለፍ ቃል ረሳህ?', en: 'Forgot Password?', om: 'Jecha dagattee?', ti: 'መሕለፊ ቃል ረሲዕካ?' },
  enterCode: {
    am: '📧 በኢሜይል የተላከውን ኮድ ያስገቡ',
    en: '📧 Enter the code from your email',
    om: '📧 Koodii imeeyiliin ergame galchi',
    ti: '📧 ነቲ ብኢመይል ዝተሰደደ ኮድ ኣእትዉ',
  },
  signIn: { am: 'ግባ', en: 'SIGN IN', om: 'SEENI', ti: 'እቶ' },
  infoNotice: {
    am: 'የ App መዳረሻ ለንቁ አባላት ብቻ ነው። እባክህ በዌብሳይት ላይ ምዝገባውን ጨርስ።',
    en: 'App access is restricted to active members only. Please complete registration on the website.',
    om: "App kana miseensota socho'aniif qofa. Maaloo galmee marsariitii irratti xumuri.",
    ti: 'መእተዊ App ንንጡፋት ኣባላት ጥራይ እዩ። በጃኻ ኣብ ወብሳይት ምዝገባኻ ወድእ።',
  },
  missing: {
    am: 'ኢሜይል ወይም የተጠቃሚ ስም እና የይለፍ ቃል ያስገቡ።',
    en: 'Please enter email/username and password.',
    om: 'Imeeyilii yookaan maqaa fayyadamaa fi jecha darbii galchi.',
    ti: 'ኢመይል ወይ ስም ተጠቃሚን መሕለፊ ቃልን ኣእትዉ።',
  },
  failed: shared.wentWrong,
  offline: {
    am: 'ኢንተርኔት የለም። እንደገና መግባት አያስፈልግዎትም፦ ኢንተርኔቱ ሲመለስ መነሻ ገጽዎ በራሱ ይከፈታል።',
    en: 'No internet. You need not sign in again: your home opens automatically when the connection is back.',
    om: "Interneetiin hin jiru. Irra deebitee seenuun si hin barbaachisu: yeroo interneetiin deebi'u fuulli duraa kee ofumaan banama.",
    ti: 'ኢንተርነት የለን። እንደገና ክትኣትዉ ኣየድልየኩምን እዩ፦ ኢንተርነት ምስ ተመልሰ መበገሲ ገጽኩም ባዕሉ ይኽፈት።',
  },
  unsent: {
    am: 'ያስቀመጡት ያኔ ይላካል።',
    en: 'What you have saved is sent then, too.',
    om: "Wanti olkaa'attes yeroo sana ergama.",
    ti: 'ዝዓቀብኩምዎ እውን ሽዑ ይስደድ።',
  },
  tickets: { am: '🎫 የኔ ትኬቶች', en: '🎫 My tickets', om: '🎫 Tikeetota koo', ti: '🎫 ቲኬታተይ' },
  noAccount: {
    am: 'ገና አካውንት የለህም?',
    en: "Don't have an account yet?",
    om: 'Herrega hin qabduu?',
    ti: 'ኣካውንት የብልካን?',
  },
  createAccount: {
    am: 'አዲስ አካውንት ክፈት',
    en: 'CREATE NEW ACCOUNT',
    om: 'HERREGA HAARAA BANI',
    ti: 'ሓድሽ ኣካውንት ክፈት',
  },
});
