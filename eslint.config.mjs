/*
 * Sets the lint rules in layers: where two entries match a file, the later one wins, so their
 * order matters. The recommended TypeScript rules come first, then stricter ones for TypeScript
 * files, and the exceptions for tools and plain JavaScript last.
 */
import reactHooks from 'eslint-plugin-react-hooks';
import tseslint from 'typescript-eslint';

/**
 * An entry with nothing but `ignores` takes those paths out of the whole run; next to other keys,
 * `ignores` narrows only its own entry.
 */
export default tseslint.config(
  { ignores: ['**/node_modules', 'dist', '**/.expo', 'test-results', 'playwright-report'] },
  ...tseslint.configs.recommended,
  {
    files: ['**/*.{ts,tsx}'],
    plugins: { 'react-hooks': reactHooks },
    rules: {
      'react-hooks/rules-of-hooks': 'error',
      'react-hooks/exhaustive-deps': 'error',
      '@typescript-eslint/consistent-type-imports': 'error',
      '@typescript-eslint/no-unused-vars': [
        'error',
        { argsIgnorePattern: '^_', varsIgnorePattern: '^_', caughtErrors: 'none' },
      ],
      // The bundler turns a required file into its address.
      '@typescript-eslint/no-require-imports': ['error', { allow: ['\\.(ttf|woff2|png|mp3)$'] }],
      'no-console': 'error',
      eqeqeq: ['error', 'always', { null: 'ignore' }],
    },
  },
  {
    // Only .web.ts files know the browser; .dependency-cruiser.cjs has the other walls.
    files: ['src/**'],
    ignores: ['**/*.{web,test}.{ts,tsx}'],
    rules: { 'no-restricted-globals': ['error', 'window', 'document', 'location'] },
  },
  { files: ['local-service/**', 'scripts/**', 'bench/**'], rules: { 'no-console': 'off' } },
  { files: ['**/*.js'], rules: { '@typescript-eslint/no-require-imports': 'off' } },
);
