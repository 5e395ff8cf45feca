import { showChoices } from '../core/choices';
import { textTable } from '../core/language';
import { shareInvitation } from '../network/invitation';
import { myLegs } from '../network/myLegs';

export const signUpText = textTable({
  link: { am: '🔗 የመመዝገቢያ ሊንክ', en: '🔗 Sign-up link', om: '🔗 Liinkii galmee', ti: '🔗 ሊንክ ምዝገባ' },
  where: {
    am: '{name} በየትኛው ሌግ ይመዝገቡ?',
    en: 'In which leg does {name} join?',
    om: "{name} leg kam keessatti galmaa'u?",
    ti: '{name} ኣብ ኣየናይ ሌግ ይመዝገቡ?',
  },
});

/** Whoever has bought becomes a member by the member's own link, as the home has it for each leg and for trainees. */
export async function shareSignUp(name: string): Promise<void> {
  const legs = ['1', '2', '3', '4', '5'] as const;
  const leg = await showChoices(
    signUpText('where', { name }),
    legs.map((key) => ({ key, label: myLegs.nameOf(Number(key)), colour: myLegs.accentOf(Number(key)) })),
  );
  if (leg) await shareInvitation(Number(leg));
}
