CREATE TABLE notes ( key TEXT PRIMARY KEY, kind TEXT NOT NULL, subject TEXT NOT NULL, facts_hash TEXT NOT NULL,
  text TEXT NOT NULL, model TEXT NOT NULL, created_at TEXT NOT NULL );
CREATE TABLE categories ( id INTEGER PRIMARY KEY, name TEXT NOT NULL, parent_id INTEGER REFERENCES categories(id),
  color TEXT NOT NULL DEFAULT '#6B7280', icon TEXT, is_system INTEGER NOT NULL DEFAULT 0, sort_order INTEGER NOT NULL DEFAULT 0,
  is_archived INTEGER NOT NULL DEFAULT 0, exclude_from_budget INTEGER NOT NULL DEFAULT 0, treat_as_income INTEGER NOT NULL DEFAULT 0,
  UNIQUE(name, parent_id) );
CREATE TABLE transactions ( id INTEGER PRIMARY KEY, date TEXT NOT NULL, name TEXT NOT NULL,
  merchant TEXT, amount REAL NOT NULL, category_id INTEGER REFERENCES categories(id), account TEXT NOT NULL,
  type TEXT NOT NULL DEFAULT 'expense', notes TEXT, tags TEXT, pending INTEGER NOT NULL DEFAULT 0,
  is_deleted INTEGER NOT NULL DEFAULT 0, is_internal INTEGER NOT NULL DEFAULT 0, transfer_group_id TEXT,
  is_split_parent INTEGER NOT NULL DEFAULT 0, parent_transaction_id INTEGER REFERENCES transactions(id),
  needs_review INTEGER NOT NULL DEFAULT 0, source TEXT NOT NULL DEFAULT 'csv', fingerprint TEXT UNIQUE,
  created_at TEXT NOT NULL DEFAULT (datetime('now')) , source_ref TEXT, merchant_key TEXT, key_source TEXT,
  merchant_raw TEXT, merchant_entity TEXT, rule_id INTEGER, rename_rule_id INTEGER);
CREATE TABLE accounts ( name TEXT PRIMARY KEY, kind TEXT NOT NULL, balance REAL NOT NULL DEFAULT 0,
  credit_limit REAL, as_of TEXT NOT NULL, is_active INTEGER NOT NULL DEFAULT 1 , has_balance INTEGER NOT NULL DEFAULT 1,
  currency TEXT, currency_chosen INTEGER NOT NULL DEFAULT 0);
CREATE TABLE budgets ( id INTEGER PRIMARY KEY, month TEXT NOT NULL UNIQUE, name TEXT, total_income REAL,
  created_at TEXT NOT NULL DEFAULT (datetime('now')) );
CREATE TABLE budget_categories ( id INTEGER PRIMARY KEY, budget_id INTEGER NOT NULL REFERENCES budgets(id) ON DELETE CASCADE,
  category_id INTEGER NOT NULL REFERENCES categories(id), planned_amount REAL NOT NULL DEFAULT 0,
  rollover_amount REAL NOT NULL DEFAULT 0, rollover_enabled INTEGER NOT NULL DEFAULT 0, alert_threshold REAL NOT NULL DEFAULT 80,
  notes TEXT, UNIQUE(budget_id, category_id) );
CREATE TABLE rules ( id INTEGER PRIMARY KEY, rule_name TEXT NOT NULL, merchant_pattern TEXT,
  description_pattern TEXT, category_id INTEGER REFERENCES categories(id), min_amount REAL, max_amount REAL,
  priority INTEGER NOT NULL DEFAULT 0, is_active INTEGER NOT NULL DEFAULT 1, source TEXT NOT NULL DEFAULT 'manual',
  rename_merchant_to TEXT, add_tags TEXT, set_hidden INTEGER NOT NULL DEFAULT 0, created_at TEXT NOT NULL DEFAULT (datetime('now')),
  conditions TEXT, normaliser_version INTEGER, sample_raw TEXT , stage TEXT NOT NULL DEFAULT 'categorise');
CREATE TABLE goals ( id INTEGER PRIMARY KEY, name TEXT NOT NULL, target_amount REAL NOT NULL,
  current_amount REAL NOT NULL DEFAULT 0, target_date TEXT, category TEXT NOT NULL DEFAULT 'other',
  priority INTEGER NOT NULL DEFAULT 0, is_active INTEGER NOT NULL DEFAULT 1, monthly_contribution REAL,
  created_at TEXT NOT NULL DEFAULT (datetime('now')) );
CREATE TABLE imports ( id INTEGER PRIMARY KEY, file TEXT NOT NULL, rows INTEGER NOT NULL, inserted INTEGER NOT NULL,
  imported_at TEXT NOT NULL );
CREATE TABLE settings ( key TEXT PRIMARY KEY, value TEXT NOT NULL );
CREATE TABLE connected_items ( connection_id TEXT PRIMARY KEY, institution TEXT NOT NULL, accounts TEXT NOT NULL,
  cursor TEXT, last_pulled_at TEXT, created_at TEXT NOT NULL );
CREATE TABLE merchant_filings ( id INTEGER PRIMARY KEY, merchant_key TEXT NOT NULL, category_id INTEGER,
  filed_at TEXT NOT NULL DEFAULT (datetime('now')) );
CREATE TABLE split_categories ( transaction_id INTEGER PRIMARY KEY REFERENCES transactions(id) ON DELETE CASCADE,
  category_id INTEGER REFERENCES categories(id) ON DELETE SET NULL );
CREATE INDEX idx_cat_parent ON categories(parent_id);
CREATE INDEX idx_txn_date ON transactions(date);
CREATE INDEX idx_txn_cat ON transactions(category_id);
CREATE INDEX idx_txn_parent ON transactions(parent_transaction_id);
CREATE INDEX idx_txn_source_ref ON transactions(source_ref);
CREATE UNIQUE INDEX idx_txn_plaid_ref ON transactions(source_ref) WHERE source = 'plaid' AND source_ref IS NOT NULL AND parent_transaction_id IS NULL;
CREATE INDEX idx_txn_unkeyed ON transactions(id) WHERE key_source IS NULL;
CREATE INDEX idx_filings_key ON merchant_filings(merchant_key, id);
INSERT INTO categories (id, name, parent_id, color, icon, is_system, sort_order, is_archived, exclude_from_budget, treat_as_income) VALUES
  (1, 'Income', NULL, '#10b981', 'wallet', 1, 1, 0, 0, 0),
  (2, 'Food & Dining', NULL, '#f97316', 'utensils-crossed', 1, 2, 0, 0, 0),
  (4, 'Shopping', NULL, '#ec4899', 'shopping-bag', 1, 4, 0, 0, 0),
  (5, 'Entertainment', NULL, '#f59e0b', 'film', 1, 5, 0, 0, 0),
  (6, 'Housing', NULL, '#06b6d4', 'house', 1, 6, 0, 0, 0),
  (8, 'Healthcare', NULL, '#f43f5e', 'heart-pulse', 1, 8, 0, 0, 0),
  (10, 'Services', NULL, '#65a30d', 'briefcase', 1, 10, 0, 0, 0),
  (17, 'Transfers', NULL, '#b8860b', 'arrow-right-left', 1, 17, 0, 0, 0),
  (18, 'Other', NULL, '#92400e', 'package', 1, 18, 0, 0, 0),
  (19, 'Groceries', 2, '#84cc16', 'shopping-cart', 1, 19, 0, 0, 0),
  (20, 'Restaurants & Bars', 2, '#f97316', 'utensils', 1, 20, 0, 0, 0),
  (31, 'Clothing', 4, '#f472b6', 'shirt', 1, 31, 0, 0, 0),
  (33, 'Home Goods', 4, '#fb7185', 'lamp', 1, 33, 0, 0, 0),
  (37, 'Events & Concerts', 5, '#f59e0b', 'ticket', 1, 37, 0, 0, 0),
  (40, 'Rent/Mortgage', 6, '#22d3ee', 'house', 1, 40, 0, 0, 0),
  (50, 'Doctor', 8, '#fb7185', 'stethoscope', 1, 50, 0, 0, 0),
  (61, 'Professional Services', 10, '#65a30d', 'briefcase', 1, 61, 0, 0, 0),
  (76, 'Wages', 1, '#10b981', 'wallet', 1, 76, 0, 0, 0),
  (77, 'Interest & Dividends', 1, '#22c55e', 'trending-up', 1, 77, 0, 0, 0),
  (79, 'Account Transfer', 17, '#b8860b', 'arrow-right-left', 1, 79, 0, 0, 0);
INSERT INTO accounts (name, kind, balance, as_of, is_active, has_balance, currency_chosen) VALUES
  ('corriente', 'unknown', 0, '2026-07-01', 1, 0, 0),
  ('ahorro', 'unknown', 0, '2026-07-01', 1, 0, 0),
  ('compras', 'unknown', 0, '2026-07-01', 1, 0, 0);
INSERT INTO transactions (id, date, name, merchant, amount, category_id, account, type, notes, pending, is_deleted, is_internal, transfer_group_id, is_split_parent, parent_transaction_id, needs_review, source, fingerprint, source_ref, merchant_key, key_source, merchant_raw, merchant_entity, rule_id, rename_rule_id) VALUES
  (1, '2026-06-03', 'COMPRA TARJETA CARREFOUR 4711', 'COMPRA TARJETA CARREFOUR 4711', -54.2, 33, 'corriente', 'expense', NULL, 0, 0, 0, NULL, 0, NULL, 0, 'csv', '2026-06-03|compra tarjeta carrefour 4711|-54.20|corriente', NULL, 'compra tarjeta carrefour', 'merchant', 'COMPRA TARJETA CARREFOUR 4711', NULL, NULL, NULL),
  (2, '2026-06-05', 'COMPRA TARJETA PANADERIA SOL 0312', 'El pan', -4.1, 19, 'corriente', 'expense', NULL, 0, 0, 0, NULL, 0, NULL, 0, 'csv', '2026-06-05|compra tarjeta panaderia sol 0312|-4.10|corriente', NULL, 'compra tarjeta panaderia sol', 'merchant', 'COMPRA TARJETA PANADERIA SOL 0312', NULL, NULL, 4),
  (3, '2026-06-06', 'RECIBO ENERGIA SUR REF 00023', 'ENERGIA SUR', -61, 40, 'corriente', 'expense', NULL, 0, 0, 0, NULL, 0, NULL, 0, 'csv', '2026-06-06|recibo energia sur ref 00023|-61.00|corriente', NULL, 'energia sur', 'merchant', 'ENERGIA SUR', NULL, NULL, NULL),
  (4, '2026-06-08', 'BIZUM ENVIADO ANA LOPEZ', 'Ana', -20, 20, 'corriente', 'expense', 'Cena', 0, 0, 0, NULL, 0, NULL, 0, 'csv', '2026-06-08|bizum enviado ana lopez|-20.00|corriente', NULL, 'bizum enviado ana lopez', 'merchant', 'BIZUM ENVIADO ANA LOPEZ', NULL, NULL, NULL),
  (5, '2026-06-10', 'COMPRA TARJETA GIMNASIO NORTE 2201', 'COMPRA TARJETA GIMNASIO NORTE 2201', -35, 50, 'corriente', 'expense', NULL, 0, 0, 0, NULL, 0, NULL, 0, 'csv', '2026-06-10|compra tarjeta gimnasio norte 2201|-35.00|corriente', NULL, 'compra tarjeta gimnasio norte', 'merchant', 'COMPRA TARJETA GIMNASIO NORTE 2201', NULL, 8, NULL),
  (6, '2026-06-12', 'COMPRA TARJETA CARREFOUR 4711', 'COMPRA TARJETA CARREFOUR 4711', -23.7, 33, 'corriente', 'expense', NULL, 0, 0, 0, NULL, 0, NULL, 0, 'csv', '2026-06-12|compra tarjeta carrefour 4711|-23.70|corriente', NULL, 'compra tarjeta carrefour', 'merchant', 'COMPRA TARJETA CARREFOUR 4711', NULL, NULL, NULL),
  (7, '2026-06-15', 'TRASPASO A CUENTA AHORRO', 'TRASPASO A CUENTA AHORRO', -200, 18, 'corriente', 'expense', NULL, 0, 0, 1, '11_7', 0, NULL, 1, 'csv', '2026-06-15|traspaso a cuenta ahorro|-200.00|corriente', NULL, 'traspaso a cuenta ahorro', 'merchant', 'TRASPASO A CUENTA AHORRO', NULL, NULL, NULL),
  (8, '2026-06-20', 'COMPRA TARJETA LIBRERIA RIO 8812', 'COMPRA TARJETA LIBRERIA RIO 8812', -18.9, NULL, 'corriente', 'expense', NULL, 0, 0, 0, NULL, 1, NULL, 1, 'csv', '2026-06-20|compra tarjeta libreria rio 8812|-18.90|corriente', NULL, 'compra tarjeta libreria rio', 'merchant', 'COMPRA TARJETA LIBRERIA RIO 8812', NULL, NULL, NULL),
  (9, '2026-06-22', 'COMPRA TARJETA KIOSCO LUNA 5120', 'COMPRA TARJETA KIOSCO LUNA 5120', -2.5, 18, 'corriente', 'expense', NULL, 0, 1, 0, NULL, 0, NULL, 0, 'csv', '2026-06-22|compra tarjeta kiosco luna 5120|-2.50|corriente', NULL, 'compra tarjeta kiosco luna', 'merchant', 'COMPRA TARJETA KIOSCO LUNA 5120', NULL, NULL, NULL),
  (10, '2026-06-28', 'NOMINA ACME IBERIA SL', 'NOMINA ACME IBERIA SL', 1850, 76, 'corriente', 'income', NULL, 0, 0, 0, NULL, 0, NULL, 0, 'csv', '2026-06-28|nomina acme iberia sl|1850.00|corriente', NULL, 'nomina acme iberia sl', 'merchant', 'NOMINA ACME IBERIA SL', NULL, NULL, NULL),
  (11, '2026-06-15', 'TRASPASO DE CUENTA CORRIENTE', 'TRASPASO DE CUENTA CORRIENTE', 200, 79, 'ahorro', 'transfer', NULL, 0, 0, 1, '11_7', 0, NULL, 1, 'csv', '2026-06-15|traspaso de cuenta corriente|200.00|ahorro', NULL, 'traspaso de cuenta corriente', 'merchant', 'TRASPASO DE CUENTA CORRIENTE', NULL, NULL, NULL),
  (12, '2026-06-30', 'INTERESES', 'INTERESES', 1.25, 77, 'ahorro', 'income', NULL, 0, 0, 0, NULL, 0, NULL, 0, 'csv', '2026-06-30|intereses|1.25|ahorro', NULL, 'intereses', 'merchant', 'INTERESES', NULL, NULL, NULL),
  (13, '2026-06-04', 'Factura junio', 'TELECOM NORTE SA', -39.9, 61, 'compras', 'expense', NULL, 0, 0, 0, NULL, 0, NULL, 0, 'csv', '2026-06-04|factura junio|-39.90|compras', NULL, 'telecom norte sa', 'merchant', 'TELECOM NORTE SA', NULL, NULL, NULL),
  (14, '2026-06-09', 'Pedido junio A01', 'La plaza', -41.1, 19, 'compras', 'expense', NULL, 0, 0, 0, NULL, 0, NULL, 0, 'csv', '2026-06-09|pedido junio a01|-41.10|compras', NULL, 'mercado central sl', 'merchant', 'MERCADO CENTRAL SL', NULL, 6, 5),
  (15, '2026-06-17', 'Reparacion junio', 'TALLER RUIZ SL', -120, 33, 'compras', 'expense', NULL, 0, 0, 0, NULL, 0, NULL, 0, 'csv', '2026-06-17|reparacion junio|-120.00|compras', NULL, 'taller ruiz sl', 'merchant', 'TALLER RUIZ SL', NULL, 7, NULL),
  (16, '2026-06-20', 'COMPRA TARJETA LIBRERIA RIO 8812', 'COMPRA TARJETA LIBRERIA RIO 8812', -10, 37, 'corriente', 'expense', NULL, 0, 0, 0, NULL, 0, 8, 0, 'split', NULL, NULL, 'compra tarjeta libreria rio', 'merchant', 'COMPRA TARJETA LIBRERIA RIO 8812', NULL, NULL, NULL),
  (17, '2026-06-20', 'COMPRA TARJETA LIBRERIA RIO 8812', 'COMPRA TARJETA LIBRERIA RIO 8812', -8.9, 31, 'corriente', 'expense', NULL, 0, 0, 0, NULL, 0, 8, 0, 'split', NULL, NULL, 'compra tarjeta libreria rio', 'merchant', 'COMPRA TARJETA LIBRERIA RIO 8812', NULL, NULL, NULL),
  (18, '2026-06-21', 'COMPRA TARJETA MERCADILLO', 'COMPRA TARJETA MERCADILLO', -7, 31, 'corriente', 'expense', NULL, 0, 0, 0, NULL, 0, NULL, 0, 'manual', NULL, NULL, 'compra tarjeta mercadillo', 'merchant', 'COMPRA TARJETA MERCADILLO', NULL, NULL, NULL),
  (19, '2026-06-22', 'COMPRA TARJETA CINE LUNA', 'Cine Luna', -9, 37, 'Synced', 'expense', NULL, 0, 0, 0, NULL, 0, NULL, 0, 'plaid', NULL, 'p1', 'cine luna', 'counterparty', 'Cine Luna', 'cp:Cine Luna', NULL, NULL);
INSERT INTO rules (id, rule_name, category_id, priority, is_active, source, rename_merchant_to, set_hidden, conditions, normaliser_version, sample_raw, stage) VALUES
  (1, 'Compra Tarjeta Carrefour', 33, 50, 1, 'auto', NULL, 0, '[{"op":"key_is","value":"compra tarjeta carrefour"}]', 6, 'COMPRA TARJETA CARREFOUR 4711', 'categorise'),
  (2, 'Telecom Norte SA', 61, 50, 1, 'auto', NULL, 0, '[{"op":"key_is","value":"telecom norte sa"}]', 6, 'TELECOM NORTE SA', 'categorise'),
  (3, 'Energia Sur', 40, 50, 1, 'auto', NULL, 0, '[{"op":"key_is","value":"energia sur"}]', 6, 'ENERGIA SUR', 'categorise'),
  (4, 'Compra Tarjeta Panaderia Sol', NULL, 100, 1, 'manual', 'El pan', 0, '[{"op":"key_is","value":"compra tarjeta panaderia sol"}]', 6, 'COMPRA TARJETA PANADERIA SOL 0312', 'rename'),
  (5, 'Mercado Central SL', NULL, 100, 1, 'manual', 'La plaza', 0, '[{"op":"key_is","value":"mercado central sl"}]', 6, 'MERCADO CENTRAL SL', 'rename'),
  (6, 'Mercado Central SL', 19, 100, 1, 'manual', NULL, 0, '[{"op":"key_is","value":"mercado central sl"}]', 6, 'MERCADO CENTRAL SL', 'categorise'),
  (7, 'Taller Ruiz SL', 33, 100, 1, 'manual', NULL, 0, '[{"op":"key_starts_with_words","value":"taller ruiz sl"}]', 6, 'Taller Ruiz SL', 'categorise'),
  (8, 'gimnasio norte', 50, 100, 1, 'manual', NULL, 0, '[{"op":"description_contains_words","value":"gimnasio norte"}]', 6, 'gimnasio norte', 'categorise'),
  (9, 'Compra Tarjeta Kiosco Luna', NULL, 100, 1, 'manual', NULL, 1, '[{"op":"key_is","value":"compra tarjeta kiosco luna"}]', 6, 'COMPRA TARJETA KIOSCO LUNA 5120', 'categorise');
INSERT INTO merchant_filings (id, merchant_key, category_id, filed_at) VALUES
  (1, 'compra tarjeta carrefour', 33, '2027-01-03 17:01:23'),
  (2, 'telecom norte sa', 61, '2027-01-03 17:01:23'),
  (3, 'energia sur', 40, '2027-01-03 17:01:23'),
  (4, 'bizum enviado ana lopez', 20, '2027-01-03 17:01:23');
INSERT INTO split_categories (transaction_id, category_id) VALUES
  (8, 18);
INSERT INTO imports (id, file, rows, inserted, imported_at) VALUES
  (1, 'corriente.csv', 10, 10, '2026-07-01'),
  (2, 'ahorro.csv', 2, 2, '2026-07-01'),
  (3, 'compras.csv', 3, 3, '2026-07-01');
INSERT INTO settings (key, value) VALUES
  ('connected.legacy_names_done', '1'),
  ('ledger.region', 'ES'),
  ('transfers.pairedBy', '0.4.34, pairing 4'),
  ('merchant_key_version', '6'),
  ('import.accounts', '{"name corriente, columns Fecha,Concepto,Importe":{"account":"corriente","cardSigned":false,"dayFirst":true,"days":{"first":"2026-06-03","last":"2026-06-28"}},"name ahorro, columns Fecha,Concepto,Importe":{"account":"ahorro","dayFirst":true,"days":{"first":"2026-06-15","last":"2026-06-30"}},"name compras, columns Fecha,Comercio,Concepto,Importe":{"account":"compras","dayFirst":true,"days":{"first":"2026-06-04","last":"2026-06-17"}}}');
PRAGMA user_version = 10;
