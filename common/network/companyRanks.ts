/** The company's own ranks, from the first to the last. A member's is stored by its code. */
export const companyRanks = [
  { id: 1, code: 'CT', name: 'Trainee' },
  { id: 2, code: 'MT', name: 'Member' },
  { id: 3, code: 'TT', name: 'Team' },
  { id: 4, code: 'NTB', name: 'Trainer' },
  { id: 5, code: 'IBB', name: 'Builder' },
  { id: 6, code: 'GEB', name: 'Elite' },
  { id: 7, code: 'CA', name: 'Associate' },
  { id: 8, code: 'AL', name: 'Leader' },
];
export type CompanyRank = (typeof companyRanks)[number];
