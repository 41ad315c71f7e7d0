/*
 * Builds a large set of users by combining every last name with every first name. A user's
 * position in this grid determines the number, job, manager, domain, status and accounts, so each
 * run gives the same users.
 */
import type { PersonSample } from './person.ts';

/**
 * Adding or moving a name shifts the numbers of the users after it, and with them their domains
 * and accounts.
 */
const firstNames = `
Ada Aiko Alba Amir Arlo Asha Bela Bodil Bruno Carla Chen Dalia Dario Edda Elif Emre Esme Faisal Femi Greta
Hana Hiro Ida Igor Imani Ines Jamal Jonas Kaia Karim Lars Lena Lucia Malik Mara Milo Nadia Nils Noor Oskar
Petra Priya Rafael Rosa Samir Selma Tariq Thea Uma Yara
`;
const lastNames = `
Abbott Acker Adeyemi Alvarez Amsel Andersen Aoki Arslan Baker Banerjee Barros Becker Bianchi Blom Bohr Brandt
Byrne Castillo Cermak Chandra Chavez Cho Clausen Costa Dahl Dalton Demir Dubois Eriksen Farah Faulkner Ferrari
Fischer Fonseca Friis Fujita Garcia Gibson Goto Grimm Gupta Haddad Hagen Hansen Haraldsen Hoffman Horvat Huang
Ibsen Ito Jansen Jimenez Juhl Kaplan Kaya Keller Khan Kimura Klein Kovacs Kruse Larsen Lindt Lopez Lund Madsen
Marin Mendes Meyer Mori Moreno Nair Navarro Nguyen Nielsen Novak Okafor Olsen Ortega Osman Patel Pereira Petrov
Quist Ramos Richter Rossi Sato Schmidt Silva Singh Sorensen Suzuki Tanaka Torres Vargas Vogel Weber Yilmaz Zhang
`;
const jobs = [
  'Deckhand | Operations',
  'Crane Operator | Operations',
  'Customs Clerk | Customs',
  'Accountant | Finance',
  'Guard | Security',
  'Support Engineer | IT',
  'Auditor | Compliance',
  'Office Assistant | Management',
];

/**
 * The 50 first names and 100 last names give the numbers 30 to 5029.
 */
const FIRST_NUMBER = 30;

/** Generates 5,000 users. Most of the first 2,000 have the same manager. */
export function generateUsers() {
  // Without `trim`, the line breaks at both ends would add empty names.
  const [first, last] = [firstNames, lastNames].map((names) => names.trim().split(/\s+/));
  return last.flatMap((lastName, row) =>
    first.map((firstName, column): PersonSample => {
      const index = row * first.length + column;
      const number = FIRST_NUMBER + index;
      const displayName = `${firstName} ${lastName}`;
      const [title, department] = jobs[(row + column) % jobs.length].split(' | ');
      // The first 40 last names fall below 2000. After that, the first person of each last name is
      // the manager: Aiko Gupta has index 2001 and reports to `ada.gupta`.
      const manager = index < 2000 ? 'vic.stone' : `${first[0]}.${lastName}`.toLowerCase();
      // Numbers up to 51 stay enabled and in HARBOR. Number 81 is the first disabled user, and is
      // in DOCKS. Number 37 has neither of the two accounts.
      return {
        ...{ number, displayName, title, department },
        manager: displayName === 'Uma Zhang' ? 'tina.vale' : manager,
        domain: number > 51 && number % 4 === 1 ? 'DOCKS' : 'HARBOR',
        disabled: number > 51 && number % 40 === 1,
        accounts: { 1: number % 5 === 2 ? 'none' : 'open', 9: number % 3 === 1 ? 'none' : 'open' },
      };
    }),
  );
}
