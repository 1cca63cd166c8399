/** A table that the person can fill in, with three rows to go by. */
export const importTemplateCsv = [
  'Date,Description,Merchant,Amount,Category,Category Group,Account,Notes,Tags,Source,Pending',
  '2026-09-02,BRIGHTDESK SOFTWARE 4410,Brightdesk,-71.86,Startup,Business,Harbor Credit Card,,,template,No',
  '2026-09-06,PAPERLANE MONTHLY PLAN,Paperlane,-5.00,Startup,Business,Harbor Credit Card,,,template,No',
  '2026-09-15,ACME LABS PAYROLL DIRECT DEP,Acme Labs,2564.02,Salary,Income,Harbor Checking,,,template,No',
].join('\n')
