// The walls between the rooms of the house; docs/architecture.md shows the rooms. Imports that
// are only types don't count: they are gone when the code runs.

const feature = '^src/features/([^/]+)/';
/**
 * Matches the files through which a feature may be entered: src/features/room/index.ts and
 * src/features/room/ui/index.tsx match, src/features/room/ui/Panel.tsx and
 * src/features/room/state/index.ts don't. The rules use it as an exception, in pathNot. The
 * bracket in the pattern above it has another task: the first rule about features puts the
 * importing feature's name in place of $1, so that a file in room may import all of
 * src/features/room/ but only the doors of the others.
 */
const doors = '^src/features/[^/]+/(ui/)?index\\.tsx?$';
/**
 * The names have no slash after them, so they stand for whole families: expo also covers
 * expo-camera, react also covers react-dom and react-native-web, and redux also covers
 * redux-thunk. A package whose name merely begins this way is caught too. The rule for client and
 * contract joins this text to its own pattern after a |, so it needs its own ^; without it, the
 * names would match in the middle of a path as well.
 */
const uiPackages = '^node_modules/(@react-native|@react-navigation|@reduxjs|expo|react|redux)';

/** @type {import('dependency-cruiser').IConfiguration} */
module.exports = {
  forbidden: [
    {
      name: 'no-import-cycles',
      severity: 'error',
      from: {},
      to: { circular: true },
    },
    {
      name: 'features-meet-at-their-doors',
      comment: "Import the other feature's index.ts or ui/index.ts.",
      severity: 'error',
      from: { path: feature },
      to: { path: feature, pathNot: ['^src/features/$1/', doors] },
    },
    {
      name: 'only-registries-look-behind-the-doors',
      comment:
        'Only the files at the top of src/ and src/navigation/ import the inside of a feature.',
      severity: 'error',
      from: { pathNot: [feature, '^src/[^/]+$', '^src/navigation/'] },
      to: { path: feature, pathNot: doors },
    },
    {
      name: 'state-leaves-the-interface-alone',
      comment: "A feature's index.ts must not lead to any component, however far the way.",
      severity: 'error',
      from: { path: '^src/features/[^/]+/index\\.ts$' },
      to: { path: '^src/features/[^/]+/ui/', reachable: true },
    },
    {
      name: 'shared-code-knows-no-feature',
      severity: 'error',
      from: { path: '^src/shared/', pathNot: '\\.test\\.tsx?$' },
      to: { path: '^src/features/' },
    },
    {
      name: 'client-and-contract-stand-alone',
      comment: 'Only tests of the client may start the local service.',
      severity: 'error',
      from: { path: '^(vantro-client|contract)/', pathNot: '\\.test\\.ts$' },
      to: { path: `^(src|host-page|local-service)/|${uiPackages}` },
    },
    {
      name: 'only-the-engine-knows-the-client',
      comment: 'Everybody else gets plain records from src/shared/rtk.',
      severity: 'error',
      from: { path: '^src/', pathNot: '^src/(shared/rtk|testing)/' },
      to: { path: '^vantro-client/' },
    },
    {
      name: 'only-web-files-know-the-browser',
      comment: 'Give the file a half that ends in .web.ts. (ESLint looks at the globals.)',
      severity: 'error',
      from: { path: '^src/', pathNot: '\\.web\\.tsx?$' },
      to: { path: '^(node_modules/(react-dom|react-native-web)|host-page)/|\\.web\\.tsx?$' },
    },
  ],
  options: {
    doNotFollow: { path: 'node_modules' },
    exclude: { path: '^(dist|test-results)/' },
    tsPreCompilationDeps: false,
    enhancedResolveOptions: {
      exportsFields: ['exports'],
      conditionNames: ['import', 'require', 'node', 'default', 'types'],
      extensions: ['.ts', '.tsx', '.native.ts', '.android.ts', '.web.ts', '.js', '.mjs', '.json'],
    },
  },
};
