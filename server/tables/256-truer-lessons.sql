-- What organisations that have begun already were given; what they have written themselves stays.
update academy_lesson_texts t set content = replace(replace(replace(content,
  'ናይ ሎሚ ሪፖርት ከም ዝሰደድኩም የርእየኩም', 'ናይ ሎሚ ሪፖርት ሰዲድኩም እንተ ዄንኩም የርእየኩም'),
  'የዛሬውን ሪፖርት መላክዎን ያሳይዎታል', 'የዛሬውን ሪፖርት ልከው እንደሆነ ያሳይዎታል'),
  'Gabaasa har''aa erguu kee sitti', 'Gabaasa har''aa erguu fi dhiisuu kee sitti')
from academy_lessons l where l.id = t.lesson_id and l.readers = 'trainee' and t.language in ('am', 'om', 'ti');
update academy_module_texts set subtitle = 'ከሊደርዎ' where language = 'am' and subtitle = 'ከመሪያችሁ';
update academy_module_texts set subtitle = 'Hogganaa kee irraa' where language = 'om' and subtitle = 'Hogganaa keessan irraa';
