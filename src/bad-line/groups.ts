/** The panels are played in four files, which take as long as each other and share the work. */
export const groups = {
  events: /^game\.ui\.activity/,
  challenges: /^game\.(scene|ui\.(ba|cha[lm]|demon|exer|missionS|moduleG|prac|sanDaYao|world))/,
  people: /^game\.ui\.(chat|friend|guild|mail|rank|reforge|spirits|user)/,
};

export const isElsewhere = (name: string): boolean => Object.values(groups).some((group) => group.test(name));
