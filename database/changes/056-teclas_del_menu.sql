-- The menu shows the keys of its commands by itself, and who corrects the texts had to keep "~tF10" in them.
UPDATE multileng SET multil_desc = substring_index(multil_desc, '~t', 1) WHERE multil_desc LIKE '%~t%';
