/*
 * Holds the words by which the name finder in names.ts tells names from everything else. The lists
 * come in two forms. Sets built by setOf are split at bars and line breaks, trimmed and folded, so
 * a word must be folded before it is looked up, and a phrase such as "thank you" matches only as a
 * whole. The plain strings are left for their users to split: names.ts joins cities, jobs and
 * places, then cuts them into single folded words, so "shop owner" rules out both "shop" and
 * "owner" as names. A line break parts two entries just as a bar does.
 */
import { fold } from './letters';

/** Lists of what people write about each other, in any spelling of Ethiopic letters; Latin words in small letters. */
const setOf = (words: string) => new Set(words.split(/\s*\|\s*|\n\s*/).map((word) => fold(word.trim())));

/** Common first names: they tell a name from other words, and mostly whether somebody is a woman or a man. */
export const womensNames =
  setOf(`ሰላም|ሰላማዊት|ትዕግስት|ሃይማኖት|እመቤት|ፍቅርተ|ሜሮን|አለምነሽ|ወይንሸት|ብርቱካን|ፀሐይ|ኤደን|ምህረት|ሃና|ሐና|ሄለን|ሳራ|ማርታ|ማርያም|ሩት|ራሄል
  ቤተልሔም|ቤቴልሄም|መሠረት|አበባ|አልማዝ|ዘነበች|ዘውዲቱ|የሺ|አስቴር|አስቴርዬ|ገነት|ሕይወት|ህይወት|ትርሓስ|ለተብርሃን|ብርኽቲ|ሰናይት|ለምለም|ማህሌት|ኤልሳቤጥ|ፌቨን|ቅድስት
  ጽዮን|ሊዲያ|ሜላት|ናርዶስ|ረድኤት|ሰብለ|ሰብለወንጌል|ስንታየሁ|ትንሳኤ|ወርቅነሽ|ውዴ|ዓለም|ዘሀራ|ፋጡማ|ፋጢማ|አይሻ|ዘይነብ|ከድጃ|ሃዊ|ጫልቱ|ሌሊሴ|አያንቱ|ደራርቱ|ቦንቱ
  selam|selamawit|tigist|hanna|hana|helen|sara|sarah|marta|martha|mariam|ruth|rahel|bethlehem|betelhem|meseret|abeba|almaz|genet|hiwot|mahlet
  tsion|lensa|elsabet|elizabeth|feven|kidist|lidya|lydia|melat|mihret|eden|meron|aster|tsehay|zehara|fatuma|fatima|aisha|zeynab|hawi|chaltu|lelise|lalise|ayantu
  kalkidan|rahwa|tsigereda|frehiwot|fikirte|emebet|seble|hermela|bilen|tsedale|zinash|ቃልኪዳን|ራህዋ|ጽጌረዳ|ፍሬሕይወት|ሄርሜላ|ብሌን|ፀዳለ|ዝናሽ
  derartu|bontu|sifan|kuleni|meti|yeshi|etenesh|birtukan|senait|lemlem|saron|bezawit|hirut|mekdes|tirunesh|worknesh|zewditu|saba|rediet|yordanos`);
/**
 * A word in either name list makes nameIn as sure as it can be (3), so a new entry weighs more
 * than capitals do. Places, trades and common words are sorted out before that, and an entry that
 * is also one of those is not taken by nameIn. For the gender, genderOf looks up the first word
 * only, and asks womensNames before this set: "Hana Kebede" is F by "hana", though "kebede" stands
 * here, and a name put in both sets would count as a woman's. A first name in neither set leaves
 * the gender undefined.
 */
export const mensNames =
  setOf(`ዮሐንስ|ሄኖክ|ታምራት|ናትናኤል|ጌታሁን|በላይ|ኤርሚያስ|መስፍን|ሳሙኤል|ቴዎድሮስ|አብርሃም|አበበ|ከበደ|በቀለ|ተስፋዬ|ተፈራ|ዳዊት|ዳንኤል|ዮናስ|ብሩክ|ሰለሞን|ሰሎሞን
  ጌታቸው|ግርማ|ኃይሉ|ኃይሌ|ኃይለማርያም|ኃይለኢየሱስ|ገብረ|ገብረሥላሴ|ገብረማርያም|ገብረመድህን|ገብረሂወት|ገብረእግዚአብሔር|ወልደማርያም|ወልዴ|ወልዱ|ተክሌ|ተክላይ|ሀጎስ|ሓጎስ|ኪዳኔ|ኪዳነ
  ጸጋዬ|ጸጋይ|ታደሰ|አሰፋ|ለማ|ደምሴ|ደሳለኝ|ሙሉጌታ|መኮንን|መንግስቱ|ወርቁ|ወርቅነህ|ሽፈራው|አለሙ|አለማየሁ|እንዳለ|እንዳልካቸው|ፍቃዱ|ፍስሃ|ካሳ|ካሳሁን|ክብሮም|ሚኪያስ
  ሚካኤል|ገብርኤል|ማቴዎስ|ማርቆስ|ሉቃስ|ጴጥሮስ|ጳውሎስ|እስጢፋኖስ|ዘሪሁን|ዘውዱ|ይልማ|ያሬድ|ይድነቃቸው|ኢሳያስ|አማኑኤል|አቤል|ኪሩቤል|ናሆም|ሮቤል|አህመድ|መሀመድ|ሙሐመድ
  አሊ|ሁሴን|ኢብራሂም|አብዱ|ከድር|ጀማል|ሰይድ|አብዲ|ገመቹ|ቶሎሳ|ጉዳታ|ነጋሳ|ኦላና|ጋዲሳ|ባይሳ|ደበበ|ባህሩ|ንጉሴ|ነጋሽ|በርሀ|ስዩም|ሲሳይ|ታምሩ|ተሾመ|ተስፋ|ተስፋይ
  abebe|kebede|bekele|tesfaye|tesfay|tefera|dawit|david|daniel|yonas|biruk|solomon|getachew|girma|hailu|haile|gebre|gebremariam|gebremedhin|wolde
  woldemariam|tekle|hagos|kidane|tsegaye|tadesse|tadese|assefa|asefa|lemma|demissie|desalegn|mulugeta|mekonnen|mengistu|worku|shiferaw|alemu|alemayehu
  fikadu|fisseha|kassa|kassahun|kibrom|mikias|michael|gabriel|mathewos|markos|petros|paulos|zerihun|yilma|yared|amanuel|abel|kirubel|nahom|robel|henok
  yohannes|samuel|ermias|mesfin|tewodros|abraham|natnael|ahmed|mohammed|mohamed|ali|hussen|ibrahim|abdi|gemechu|tolosa|guddata|gadisa|gadaa|olana|fikru
  negash|nigussie|berhanu|birhanu|belay|sisay|teshome|tamiru|eyob|elias|endale|ashenafi|binyam|bereket|fasil|habtamu|jemal|kedir|lamessa|tolera|wondimu`);

/** Towns, as they are written. */
export const cities = `አዲስ አበባ|አዳማ|ናዝሬት|ሐዋሳ|ሀዋሳ|አዋሳ|ባህር ዳር|ባህርዳር|ጅማ|መቀሌ|መቐለ|ድሬዳዋ|ድሬ ዳዋ|ጎንደር|ደሴ|ቢሾፍቱ|ደብረ ዘይት|ሻሸመኔ|አርባ ምንጭ|አርባምንጭ|ነቀምቴ|ሐረር|ሀረር|ጅግጅጋ|አሰላ
  ወላይታ ሶዶ|ሶዶ|ደብረ ብርሃን|ደብረብርሃን|ደብረ ማርቆስ|ደብረማርቆስ|አክሱም|ኣኽሱም|ዓድዋ|ሆሳዕና|ዲላ|ቡራዩ|ሰበታ|ለገጣፎ|ኮምቦልቻ|ወልድያ|ጋምቤላ|አሶሳ|ሰመራ|አምቦ|ወሊሶ|ሽረ|ዓዲግራት|መተሐራ|ሞጆ|ዝዋይ|ባቱ
  addis ababa|addis abeba|finfinnee|finfinne|adama|nazret|hawassa|awassa|bahir dar|bahirdar|jimma|jima|mekelle|mekele|dire dawa|diredawa|gondar|gonder|dessie
  bishoftu|debre zeit|shashemene|arba minch|nekemte|naqamtee|harar|jijiga|asella|assela|wolaita sodo|debre birhan|debre markos|axum|aksum|adwa|hosanna|hosaena
  adaamaa|jimmaa|hawaasaa|bishooftuu|shaashamannee|shashamannee|asallaa|buraayyuu|sabbataa|dirree dhawaa|baahir daar|maqalee|amboo|walisoo|gimbii|mattuu|roobee
  dilla|burayu|sebeta|kombolcha|woldia|gambela|assosa|semera|ambo|woliso|shire|adigrat|modjo|ziway|batu|nairobi|dubai|jeddah|riyadh`;
/** Where in town somebody works or is met: said beside a name, and none itself. */
export const places = `መርካቶ|ቦሌ|ፒያሳ|ሜክሲኮ|መገናኛ|ካዛንቺስ|ሳሪስ|ገርጂ|ጀሞ|ሰፈር|ሱቅ|ሳሎን|ካፌ|ሆቴል|ባንክ|ገበያ|ትምህርት ቤት|ሆስፒታል|ቢሮ|ታክሲ|ቡና|ጀበና
  merkato|mercato|bole|piassa|piazza|mexico|megenagna|kazanchis|saris|gerji|jemo|shop|store|hair|salon|beauty|cafe|coffee|hotel|restaurant|bank|market|school|hospital|clinic|office|taxi|gym
  suuqii|mana barumsaa|gabaa|hoteela|baankii`;
/** What people work as. */
export const jobs = `መምህርት|መምህር|አስተማሪ|ነርስ|ሐኪም|ዶክተር|ፋርማሲስት|ነጋዴ|ሹፌር|ሾፌር|ተማሪ|ኢንጂነር|መሐንዲስ|ሒሳብ ሰራተኛ|የሂሳብ ሰራተኛ|አካውንታንት|የባንክ ሰራተኛ|ባንክ ሰራተኛ|ፀጉር ሰሪ|ፀጉር ቆራጭ|ልብስ ሰፊ|ሴክሬተሪ|ፀሐፊ|ጠበቃ|ፖሊስ
  ወታደር|ገበሬ|አርሶ አደር|ሼፍ|አስተናጋጅ|ጥበቃ|ኤሌክትሪሺያን|ሜካኒክ|አናጺ|ግንበኛ|ጋዜጠኛ|ሥራ አስኪያጅ|ስራ አስኪያጅ|የመንግስት ሰራተኛ|የቤት እመቤት|ዲዛይነር|ሶፍትዌር ኢንጂነር|መምህራን|ሓረስታይ|ነጋዳይ|ተመሃራይ|ሓኪም
  general manager|sales manager|marketing manager|managing director|marketing director|sales director|director|sales|marketing|ceo
  software engineer|civil engineer|engineer|teacher|nurse|doctor|pharmacist|trader|merchant|shop owner|business owner|driver|student|accountant|banker|bank employee|cashier
  hairdresser|barber|tailor|secretary|lawyer|police officer|policeman|soldier|farmer|chef|cook|waiter|waitress|guard|electrician|mechanic|carpenter|journalist|manager|sales person
  salesman|designer|lecturer|government employee|civil servant|housewife|architect|receptionist|marketer|photographer
  barsiistuu|barsiisaa|narsii|ogeessa fayyaa|daldalaa|konkolaachisaa|barataa|barattuu|injiinara|hojjetaa baankii|hojjettuu baankii|hojjetaa mootummaa|qotee bulaa|poolisii`;

/** What a number is called beside another one of the same person. */
export const phoneKinds =
  'mobile|mob|cell|phone|telephone|tel|office|off|work|business|home|house|fax|direct|main|other|second|alternative|whatsapp|telegram|imo|viber|safaricom|ethio telecom|or|and|ሞባይል|ስልክ|ቢሮ|የቢሮ|ቤት|የቤት|ፋክስ|ሌላ|ሳፋሪኮም|ዋትሳፕ|ቴሌግራም|ወይም|እና|ቤት ጽሕፈት|ገዛ|ካልእ|ወይ|bilbila|bil|waajjira|waajira|mana|kan biraa|yookaan|ykn|fi';

/** Words that stand around names and are none. */
export const otherWords =
  setOf(`${phoneKinds}|እና|ወይም|ነው|ናት|ነኝ|ናቸው|እሱ|እሷ|እኔ|እኛ|ይህ|ይሄ|ያ|ላይ|ውስጥ|ጋር|ስለ|ወደ|እዚህ|ሰላም ነው|ሰላም ነህ|ሰላም ነሽ|ጤና ይስጥልኝ|ታዲያስ|እንዴት|ደህና|አመሰግናለሁ|እሺ|አዎ|እባክህ|እባክሽ|እባክዎ
  ደውል|ደውይ|ደውሉ|ደውልለት|ደውይለት|ደውልላት|ይደውሉ|ይደውል|ይደውላል|መደወል|ደውልልኝ|ደወለ|ስልክ|ስልኩ|ስልኳ|ስልኬ|ቁጥር|ቁጥሩ|ቁጥሯ|ቁጥሬ|ስልክ ቁጥር|ስም|ስሙ|ስሟ|ስሜ|ሙሉ|ቀጠሮ|ሰዓት|ቀን|ሳምንት|ወር|ዓመት|አመት|ዕድሜ
  ከተማ|አድራሻ|ስራ|ሥራ|ሙያ|ይኖራል|ትኖራለች|የሚኖር|የምትኖር|ይሰራል|ትሰራለች|ፍላጎት|አለው|አላት|ይፈልጋል|ትፈልጋለች|ጓደኛዬ|ጓደኛ|ወንድሜ|እህቴ|ጎረቤቴ|ባለቤቴ|የጓደኛዬ|የወንድሜ|የእህቴ|ልጅ|ባልደረባዬ|አቶ|ወይዘሮ|ወይዘሪት|ጋሽ|አዲስ|ሰው|ፕሮስፔክት|ሰልጣኝ|ነገር|ብቻ|ደግሞ|በጣም|ትንሽ|አሁን|ቶሎ|ተገናኘን|አገኘሁት|አገኘኋት|ያገኘሁት|ያገኘኋት|የተዋወቅኩት|የተዋወቅኳት|ያወራሁት|ያወራኋት
  ከ|በ|ለ|የ|ሁለቱም|እንገናኝ|እንነጋገር|ይቻላል|ይመቸዋል|ይመቻታል|ተቀጣጥረናል|ቀጠርኩት|ቀጠርኳት|ኣብ|ናይ|ምስ|እዩ|እያ|ይነብር|ትነብር|ይሰርሕ|ትሰርሕ|ቁጽሪ|ቁጽሩ|ስልኪ|ደውለሉ|ደውለላ|ቆጸራ|ሕጂ
  hi|hello|hey|dear|bro|ato|mr|mrs|ms|miss|dr|please|pls|thanks|thank|thank you|ok|okay|yes|no|the|a|an|and|or|is|are|was|am|he|she|his|her|him|my|your|our|me|you|we|they|it|this|that|these|here|there|who|whom|which
  from|at|on|in|to|of|for|with|by|about|after|before|call|called|calls|calling|phone|number|mobile|tel|cell|contact|name|new|prospect|lead|friend|brother|sister|neighbour|neighbor|colleague|cousin
  works|working|work|lives|living|live|based|wants|want|needs|need|interested|see|meet|met|meeting|appointment|available|free|only|will|would|can|could|has|have|had|be|not|very|also|just|now|later|soon|said|says|asked|ask
  email|mail|address|city|town|job|occupation|age|years|old|year|day|week|month|time|whatsapp|telegram|facebook|tiktok|instagram|sms|his number|her number|next|last|yesterday|ro|rt|contacts|numbers|names|list|leads|prospects|people|introduced|referred|general|assistant|officer|ethiopia|ኢትዮጵያ|itoophiyaa
  akkam|nagaa|obbo|aadde|galatoomi|maaloo|bilbili|bilbila|bilbilli|lakkoofsi|lakkoofsa|maqaan|maqaa|isaa|ishee|koo|kee|hojii|hojjeta|hojjetti|jiraata|jiraatti|magaalaa|beellama|fi|yookaan|ykn|irraa|irratti|keessa|waliin|namni|hiriyyaa|guyyaa|torban|umurii|waggaa
  dewel|silk|silku|sim|simu|ይባላል|ትባላለች|እባላለሁ|ይበሃል|ትበሃል|እበሃል|jedhama|jedhamti|ትናንት|ትላንት|ትማሊ|kaleessa`);
