/** The version of the file format that this application writes; the file keeps it as its `user_version`. */
export const schemaVersion = 10

/**
 * The tables a ledger starts with. Columns that joined the format later are missing here: the migration adds them,
 * to new files too, so that every file has its columns in the same order.
 */
export const baseTables = `
  CREATE TABLE IF NOT EXISTS categories (
    id INTEGER PRIMARY KEY,
    name TEXT NOT NULL,
    parent_id INTEGER REFERENCES categories(id),
    color TEXT NOT NULL DEFAULT '#6B7280',
    icon TEXT,
    is_system INTEGER NOT NULL DEFAULT 0,
    sort_order INTEGER NOT NULL DEFAULT 0,
    is_archived INTEGER NOT NULL DEFAULT 0,
    exclude_from_budget INTEGER NOT NULL DEFAULT 0,
    treat_as_income INTEGER NOT NULL DEFAULT 0,
    UNIQUE(name, parent_id)
  );
  CREATE INDEX IF NOT EXISTS idx_cat_parent ON categories(parent_id);

  CREATE TABLE IF NOT EXISTS transactions (
    id INTEGER PRIMARY KEY,
    date TEXT NOT NULL,
    name TEXT NOT NULL,
    merchant TEXT,
    amount REAL NOT NULL,
    category_id INTEGER REFERENCES categories(id),
    account TEXT NOT NULL,
    type TEXT NOT NULL DEFAULT 'expense',
    notes TEXT,
    tags TEXT,
    pending INTEGER NOT NULL DEFAULT 0,
    is_deleted INTEGER NOT NULL DEFAULT 0,
    is_internal INTEGER NOT NULL DEFAULT 0,
    transfer_group_id TEXT,
    is_split_parent INTEGER NOT NULL DEFAULT 0,
    parent_transaction_id INTEGER REFERENCES transactions(id),
    needs_review INTEGER NOT NULL DEFAULT 0,
    source TEXT NOT NULL DEFAULT 'csv',
    fingerprint TEXT UNIQUE,
    created_at TEXT NOT NULL DEFAULT (datetime('now'))
  );

  CREATE TABLE IF NOT EXISTS accounts (
    name TEXT PRIMARY KEY,
    kind TEXT NOT NULL,
    balance REAL NOT NULL DEFAULT 0,
    credit_limit REAL,
    as_of TEXT NOT NULL,
    is_active INTEGER NOT NULL DEFAULT 1
  );

  CREATE TABLE IF NOT EXISTS budgets (
    id INTEGER PRIMARY KEY,
    month TEXT NOT NULL UNIQUE,
    name TEXT,
    total_income REAL,
    created_at TEXT NOT NULL DEFAULT (datetime('now'))
  );

  CREATE TABLE IF NOT EXISTS budget_categories (
    id INTEGER PRIMARY KEY,
    budget_id INTEGER NOT NULL REFERENCES budgets(id) ON DELETE CASCADE,
    category_id INTEGER NOT NULL REFERENCES categories(id),
    planned_amount REAL NOT NULL DEFAULT 0,
    rollover_amount REAL NOT NULL DEFAULT 0,
    rollover_enabled INTEGER NOT NULL DEFAULT 0,
    alert_threshold REAL NOT NULL DEFAULT 80,
    notes TEXT,
    UNIQUE(budget_id, category_id)
  );

  CREATE TABLE IF NOT EXISTS rules (
    id INTEGER PRIMARY KEY,
    rule_name TEXT NOT NULL,
    merchant_pattern TEXT,
    description_pattern TEXT,
    category_id INTEGER REFERENCES categories(id),
    min_amount REAL,
    max_amount REAL,
    priority INTEGER NOT NULL DEFAULT 0,
    is_active INTEGER NOT NULL DEFAULT 1,
    source TEXT NOT NULL DEFAULT 'manual',
    rename_merchant_to TEXT,
    add_tags TEXT,
    set_hidden INTEGER NOT NULL DEFAULT 0,
    created_at TEXT NOT NULL DEFAULT (datetime('now')),
    conditions TEXT,
    normaliser_version INTEGER,
    sample_raw TEXT
  );

  CREATE TABLE IF NOT EXISTS goals (
    id INTEGER PRIMARY KEY,
    name TEXT NOT NULL,
    target_amount REAL NOT NULL,
    current_amount REAL NOT NULL DEFAULT 0,
    target_date TEXT,
    category TEXT NOT NULL DEFAULT 'other',
    priority INTEGER NOT NULL DEFAULT 0,
    is_active INTEGER NOT NULL DEFAULT 1,
    monthly_contribution REAL,
    created_at TEXT NOT NULL DEFAULT (datetime('now'))
  );

  CREATE TABLE IF NOT EXISTS imports (
    id INTEGER PRIMARY KEY,
    file TEXT NOT NULL,
    rows INTEGER NOT NULL,
    inserted INTEGER NOT NULL,
    imported_at TEXT NOT NULL
  );

  CREATE TABLE IF NOT EXISTS settings (
    key TEXT PRIMARY KEY,
    value TEXT NOT NULL
  );
`

/** The first indexes of `transactions`. Apart from the tables: a legacy file's own must be gone before they are made. */
export const transactionIndexes = `
  CREATE INDEX IF NOT EXISTS idx_txn_date ON transactions(date);
  CREATE INDEX IF NOT EXISTS idx_txn_cat ON transactions(category_id);
  CREATE INDEX IF NOT EXISTS idx_txn_parent ON transactions(parent_transaction_id);
`

export const notesTable = `
  CREATE TABLE IF NOT EXISTS notes (
    key TEXT PRIMARY KEY,
    kind TEXT NOT NULL,
    subject TEXT NOT NULL,
    facts_hash TEXT NOT NULL,
    text TEXT NOT NULL,
    model TEXT NOT NULL,
    created_at TEXT NOT NULL
  );
`

/** The bank connections, with the index that finds the rows they brought. */
export const connectedItemsTable = `
  CREATE INDEX IF NOT EXISTS idx_txn_source_ref ON transactions(source_ref);
  CREATE TABLE IF NOT EXISTS connected_items (
    connection_id TEXT PRIMARY KEY,
    institution TEXT NOT NULL,
    accounts TEXT NOT NULL,
    cursor TEXT,
    last_pulled_at TEXT,
    created_at TEXT NOT NULL
  );
`

/** Keeps a bank's transaction from landing twice. The parts of a split may share their parent's reference. */
export const bankReferenceIndex = `
  CREATE UNIQUE INDEX IF NOT EXISTS idx_txn_plaid_ref ON transactions(source_ref)
    WHERE source = 'plaid' AND source_ref IS NOT NULL AND parent_transaction_id IS NULL;
`

/** Finds the rows that still wait for their merchant key without a walk through the table. */
export const unkeyedIndex = `
  CREATE INDEX IF NOT EXISTS idx_txn_unkeyed ON transactions(id) WHERE key_source IS NULL;
`

export const merchantFilingsTable = `
  CREATE TABLE IF NOT EXISTS merchant_filings (
    id INTEGER PRIMARY KEY,
    merchant_key TEXT NOT NULL,
    category_id INTEGER,
    filed_at TEXT NOT NULL DEFAULT (datetime('now'))
  );
  CREATE INDEX IF NOT EXISTS idx_filings_key ON merchant_filings(merchant_key, id);
`

/** What split rows were filed under, so that a split can be taken back: the row itself has no category meanwhile. */
export const splitCategoriesTable = `
  CREATE TABLE IF NOT EXISTS split_categories (
    transaction_id INTEGER PRIMARY KEY REFERENCES transactions(id) ON DELETE CASCADE,
    category_id INTEGER REFERENCES categories(id) ON DELETE SET NULL
  );
`
