/** Who leads: the server's rights and what the app shows go by this. In SQL: `role = any(${leaderRoles}::text[])`. */
interface Somebody {
  role: string;
}

/** Leaders teach, publish and sell tickets; of the administrators only the super admin does. */
export const leaderRoles = ['leader', 'super_admin'];
export const isLeader = ({ role }: Somebody): boolean => leaderRoles.includes(role);

/** Administrators look after the whole organisation, so they see everybody in it. */
export const adminRoles = ['admin', 'super_admin'];
export const seesEverybody = ({ role }: Somebody): boolean => adminRoles.includes(role);

/** Whether others are looked after by this member: leaders and all administrators. */
export const leads = (somebody: Somebody): boolean => isLeader(somebody) || seesEverybody(somebody);
