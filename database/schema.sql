-- The whole database of a shop. The central database of several shops has the same tables.
--
-- Keys       are numbers from the table `indices`, never auto-increment. What shops create for themselves is keyed by number and warehouse
--            (ven_pk with venca_alm): the same number exists in every shop, so a join always uses both columns.
-- Lines      have the document first in their primary key, so that they lie together. Where their order counts, say ORDER BY.
-- _acceso    is the time of the last change, written by the database; the exchange between shops finds changed rows by it. A value that is
--            given wins, so copied rows keep the time of their original. A change that other shops must not receive keeps the old time:
--            SET emp_fact_num = emp_fact_num + 1, emp_acceso = emp_acceso. That holds for the document counters in empresa, the stocks in
--            pro_articulo, the summed stock that the exchange writes into articulos, and the lock columns of almacenes. perm_perf has no
--            such column: who changes a profile's permissions sets perf_acceso of the profile.
-- _sn        columns hold 1 for yes and 0 for no.
-- Local      tables take no part in the exchange.
-- There are no foreign keys: the exchange deletes rows and inserts them again, and lines may arrive before their head. The program checks
-- what it deletes. Names are lower case; the server runs with lower_case_table_names=1, because queries that shops wrote come in any case.
-- Capitals and accents make no difference when texts are compared; ñ is a letter of its own.
-- Shops that exist get what is new here from a file in changes/.

ALTER DATABASE CHARACTER SET utf8mb4 COLLATE utf8mb4_spanish_ci;
SET default_storage_engine = InnoDB;

-- ---- Articles and stock -----------------------------------------------------------------------------------------------------------------

-- An article of the shop, the same for every warehouse.
CREATE TABLE articulos (
    art_pk           int           NOT NULL,           -- article number
    famart_pk        int,                              -- family (fam_articulo): VAT, surcharge, expected margin, discount
    estart_pk        int           DEFAULT 1,          -- state (estado_articulo): 1 active, 2 withdrawn
    tempo_pk         int,                              -- season (temporada)
    art_desc         varchar(255),                     -- description
    art_ref          varchar(20),                      -- reference, the code typed at the counter; zeros on the left up to five
                                                       --   characters
    art_stock_min    int,                              -- reorder below this stock, whole units
    art_stock_max    int,                              -- order up to this stock, whole units
    art_precio       decimal(12,3),                    -- sale price without VAT
    art_dto          decimal(12,6) DEFAULT 0,          -- discount, percent, exact enough to lead back to art_pvp2
    art_margen       decimal(12,2),                    -- margin of art_precio over art_preciomedio, percent
    art_stock_actual decimal(12,3) NOT NULL DEFAULT 0, -- current stock; where the article has size rows their sum
    art_codbar       varchar(20),                      -- barcode printed on the goods
    art_pvp          decimal(12,3),                    -- sale price with VAT; null = no price yet
    art_preciomedio  decimal(12,2),                    -- average purchase price
    art_modificado   tinyint       DEFAULT 0,          -- 1 = price changed, labels to be printed again
    art_pvp2         decimal(12,3),                    -- price with VAT after art_dto
    art_impresora    tinyint       DEFAULT 0,          -- 1 = goes to the kitchen printer
    art_escandallo   tinyint       DEFAULT 0,          -- 0 simple, 1 composite (made from other articles by escandallo)
    art_orden        int,                              -- place of the touch button; by row and column: row digit, then column digit
    art_etiqueta     varchar(15),                      -- short description for labels
    art_acceso       datetime      NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp,
    PRIMARY KEY (art_pk), INDEX (art_desc), INDEX (art_ref), INDEX (art_codbar), INDEX (famart_pk), INDEX (tempo_pk),
    INDEX (art_acceso)
);

-- A family of articles.
CREATE TABLE fam_articulo (
    famart_pk      int           NOT NULL,  -- family number; 9 takes in written-off goods and is no ordinary family
    famart_desc    varchar(100),
    famart_iva     decimal(12,2) DEFAULT 0, -- VAT, percent, copied from tipo_iva
    famart_dto     decimal(12,2) DEFAULT 0, -- discount of its articles, percent
    famart_margen  decimal(12,2) DEFAULT 0, -- expected margin, percent
    famart_visible tinyint       DEFAULT 1, -- 0 = not offered on the touch screen; null counts as 1
    famart_recargo decimal(12,2) DEFAULT 0, -- equivalence surcharge, percent, copied from tipo_iva
    famart_acceso  datetime      NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp,
    PRIMARY KEY (famart_pk)
);

-- A size that a family knows.
CREATE TABLE tipo_talla (
    tipta_pk     int        NOT NULL, -- size number
    famart_pk    int,                 -- family
    tipta_desc   varchar(4),          -- the size as shown, "XL", "42"
    tipta_acceso datetime   NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp,
    PRIMARY KEY (tipta_pk), INDEX (famart_pk)
);

-- A colour.
CREATE TABLE color (
    color_pk     int          NOT NULL, -- colour number; 1 is the colour of new order lines
    color_desc   varchar(255),
    color_codigo varchar(255),          -- the supplier's colour code: the last three characters of a supplier reference, after "." or ","
    color_acceso datetime     NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp,
    PRIMARY KEY (color_pk), INDEX (color_codigo(20))
);

-- A season.
CREATE TABLE temporada (
    tempo_pk     int         NOT NULL, -- season number
    tempo_desc   varchar(50),
    tempo_acceso datetime    NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp,
    PRIMARY KEY (tempo_pk)
);

-- Code table: state of an article. Never written by the program.
CREATE TABLE estado_articulo (
    estart_pk   int         NOT NULL, -- 1 active, 2 withdrawn
    estart_desc varchar(60),
    PRIMARY KEY (estart_pk)
);

-- The stock of one article in one size and colour in one warehouse ("size row"). Articles without sizes have one row a warehouse with no
-- size and no colour, when stock is kept per warehouse.
CREATE TABLE tallas (
    talla_pk        int           NOT NULL,           -- size-row number; one article, size and colour often has the same number in
                                                      --   several warehouses, not always: join with talla_alm
    talla_alm       int           NOT NULL,           -- warehouse
    art_pk          int,                              -- article
    tipta_pk        int,                              -- size (tipo_talla)
    color_pk        int,                              -- colour
    talla_stock     decimal(12,3) NOT NULL DEFAULT 0, -- stock
    talla_acceso    datetime      NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp,
    talla_activo_sn tinyint       DEFAULT 1,          -- 1 = in use
    talla_vendido   decimal(12,3),                    -- at the centre: how many its shop had sold when talla_stock was read there; null
                                                      --   where nobody has said so
    talla_leida     datetime,                         -- at the centre: the last change of the row in its shop that is in talla_stock
    PRIMARY KEY (talla_pk, talla_alm), INDEX (art_pk, talla_alm), INDEX (talla_acceso)
);

-- An article as bought from one supplier. Every article has at least one such row.
CREATE TABLE pro_articulo (
    proa_pk      int           NOT NULL,
    art_pk       int,                              -- article
    pro_pk       int,                              -- supplier; 0 on transfers between warehouses
    proa_ref     varchar(60),                      -- the supplier's reference, shown as "model"
    proa_precio  decimal(12,3),                    -- purchase price
    proa_stock   decimal(12,3) NOT NULL DEFAULT 0, -- stock bought from this supplier
    proa_rotura  decimal(12,3) NOT NULL DEFAULT 0, -- broken units
    proa_defecto decimal(12,3) NOT NULL DEFAULT 0, -- defective units
    proa_acceso  datetime      NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp,
    PRIMARY KEY (proa_pk), INDEX (art_pk, pro_pk), INDEX (pro_pk), INDEX (proa_ref), INDEX (proa_acceso)
);

-- A further barcode of an article, for a pack or a special price.
CREATE TABLE cod_barras (
    cod_pk       int           NOT NULL,
    art_pk       int,                    -- article
    cod_barra    varchar(20),            -- the barcode; may occur twice
    cod_cantidad int,                    -- units it stands for
    cod_precio   decimal(12,3),          -- price with VAT
    cod_desc     varchar(100),           -- description on the sale line
    PRIMARY KEY (cod_pk), INDEX (cod_barra), INDEX (art_pk)
);

-- Two articles that are offered together. Local.
CREATE TABLE relacion_articulos (
    relart_pk int NOT NULL,
    art_pk1   int,          -- the article that was picked
    art_pk2   int,          -- the article on whose sheet it was picked
    PRIMARY KEY (relart_pk), INDEX (art_pk1), INDEX (art_pk2)
);

-- One component of a composite article.
CREATE TABLE escandallo (
    esca_pk       int           NOT NULL,
    art_pk1       int,                    -- composite article
    art_pk2       int,                    -- component
    esca_cantidad decimal(12,3),          -- component units for one composite unit
    esca_tipo     int,                    -- free
    PRIMARY KEY (esca_pk), INDEX (art_pk1), INDEX (art_pk2)
);

-- The photo of an article, at most one each.
CREATE TABLE fot_foto (
    fot_pk     int      NOT NULL,
    art_pk     int,               -- article
    fot_acceso datetime NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp,
    fot_foto   longblob,          -- the picture file's bytes
    PRIMARY KEY (fot_pk), INDEX (art_pk)
);

-- A price list. Local.
CREATE TABLE tipo_tarifa (
    titar_pk   int         NOT NULL,
    titar_desc varchar(50),
    PRIMARY KEY (titar_pk)
);

-- A price outside the article sheet. Which columns are filled says what it is: article + price list = price in that list; article +
-- customer = the customer's own price; family + customer = a change in percent.
CREATE TABLE tarifas (
    tari_pk     int           NOT NULL,
    cli_pk      int,                    -- customer
    cli_alm     int,                    -- the customer's warehouse
    titar_pk    int,                    -- price list
    famart_pk   int,                    -- family
    art_pk      int,                    -- article
    tari_pvp    decimal(12,3),          -- price with VAT; on family rows percent, above 0 raises, below 0 lowers
    tari_acceso datetime      NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp,
    PRIMARY KEY (tari_pk), INDEX (art_pk, titar_pk), INDEX (cli_pk, cli_alm, art_pk), INDEX (titar_pk), INDEX (tari_acceso)
);

-- A change of stock made by an inventory or a correction, or goods moved for a shop that exchanges: it learns from here what it has now.
CREATE TABLE historico_inv (
    hist_pk      int           NOT NULL,
    hist_alm     int           NOT NULL, -- installation that wrote it
    art_pk       int,                    -- article
    hist_antes   decimal(12,3),          -- stock before
    hist_despues decimal(12,3),          -- stock after
    hist_fecha   date,                   -- day
    talla_pk     int,                    -- size row, null when the article has none
    talla_alm    int,                    -- its warehouse
    hist_mov_sn  tinyint       NOT NULL DEFAULT 0, -- 1 = goods that were moved, no count or correction
    hist_acceso  datetime      NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp,
    PRIMARY KEY (hist_pk, hist_alm), INDEX (art_pk), INDEX (hist_fecha), INDEX (talla_pk, talla_alm), INDEX (hist_acceso)
);

-- A count taken with a hand-held terminal, which writes it. The inventory applies and deletes it.
CREATE TABLE stp_stock_pda (
    stp_pk       int           NOT NULL,
    alm_pk       int,                    -- warehouse
    art_pk       int,                    -- article
    stp_cantidad decimal(12,3),          -- units counted
    stp_guardado tinyint       NOT NULL DEFAULT 0, -- 1 = has become stock
    PRIMARY KEY (stp_pk), INDEX (alm_pk, art_pk)
);

-- ---- Sales ------------------------------------------------------------------------------------------------------------------------------

-- A stored sale, return, reservation, payment or till movement.
CREATE TABLE ventas_cab (
    ven_pk           int           NOT NULL,  -- sale number; also the number of the voucher it issues
    venca_alm        int           NOT NULL,  -- warehouse that stored it
    usu_pk           int,                     -- user
    emp_pk           int,                     -- company
    cli_pk           int,                     -- customer; 1 = walk-in
    cli_alm          int,                     -- the customer's warehouse
    tipov_pk         int,                     -- kind (tipo_venta): 1 sale, 2 on account, payment received or cash put into the till, 3
                                              --   return or unpaid ticket, 4 reserved sale, 5 till movement out
    venca_importe    decimal(12,2) DEFAULT 0, -- total with VAT and surcharge; till movements signed
    venca_efectivo   decimal(12,2) DEFAULT 0, -- cash kept (paid less change)
    venca_tarjeta    decimal(12,2) DEFAULT 0, -- paid by card
    venca_comision   decimal(12,2) DEFAULT 0, -- the bank's commission on it
    venca_dto        decimal(12,2) DEFAULT 0, -- discount on the whole sale, or what the lines' own discounts come to
    venca_dto_lineas tinyint,                 -- 1 = nothing is taken off the whole, 0 = venca_dto is, null = not said (older programs)
    venca_obs        varchar(255),            -- remarks; the concept of a till movement
    venca_fecha      date,                    -- date
    venca_hora       time,                    -- time
    venca_valein     decimal(12,2) DEFAULT 0, -- voucher taken in payment
    venca_valeout    decimal(12,2) DEFAULT 0, -- voucher issued; made negative when it is redeemed; 0 or null = none
    venca_base       decimal(12,2) DEFAULT 0, -- total without VAT and surcharge
    venca_impiva     decimal(12,2) DEFAULT 0, -- VAT
    venca_imprec     decimal(12,2) DEFAULT 0, -- equivalence surcharge
    banco_pk         int,                     -- bank of the card payment
    pag_term_pk      int,                     -- payment term
    forpa_pk         int,                     -- payment method
    fracab_pk        int,                     -- its invoice or delivery note; on payments the document paid; 0 or null = none
    fracab_alm       int,                     -- the document's warehouse
    venca_sinc_conta tinyint,                 -- null = never exported to accounting, 1 = exported, 0 = mark taken off by hand
    venca_acceso     datetime      NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp,
    PRIMARY KEY (ven_pk, venca_alm), INDEX (venca_alm, ven_pk), INDEX (venca_fecha, venca_alm, tipov_pk, venca_importe),
    INDEX (cli_pk, cli_alm), INDEX (fracab_pk, fracab_alm), INDEX (tipov_pk, venca_fecha), INDEX (venca_alm, venca_acceso),
    INDEX conceptos (tipov_pk, cli_pk, venca_fecha)
);

-- A line of a stored sale.
CREATE TABLE ventas_det (
    vendet_pk       int           NOT NULL,  -- line number
    ven_pk          int           NOT NULL,  -- sale
    venca_alm       int           NOT NULL,  -- the sale's warehouse
    ven_pk2         int,                     -- the reserved sale that this payment belongs to
    venca_alm2      int,                     -- its warehouse
    vendet_pk2      int,                     -- the sold line of this warehouse that comes back
    art_pk          int,                     -- article
    art_pk2         int,                     -- the article written off in an exchange
    talla_pk        int,                     -- size row
    talla_alm       int,                     -- its warehouse
    tdet_pk         int           DEFAULT 0, -- 0 ordinary, 1 returned, 2 defective, 3 broken (amounts 0, counts in no total); a gift is 0
                                             --   with vendet_unidad 0
    vendet_cant     decimal(12,3),           -- quantity, negative when goods come back
    vendet_importe  decimal(12,3),           -- line amount with VAT
    vendet_dto      decimal(12,6),           -- discount, percent
    vendet_unidad   decimal(12,3),           -- unit price after discount, without VAT
    vendet_imp_unit decimal(12,3),           -- unit price before discount, with VAT
    vendet_iva      decimal(12,2),           -- VAT, percent
    vendet_requiv   decimal(12,2),           -- equivalence surcharge, percent
    vendet_acceso   datetime      NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp,
    PRIMARY KEY (ven_pk, venca_alm, vendet_pk), INDEX (vendet_pk), INDEX (art_pk, venca_alm, ven_pk2, vendet_cant, vendet_importe),
    INDEX (art_pk2), INDEX (ven_pk2, venca_alm2), INDEX (vendet_pk2), INDEX (talla_pk, talla_alm), INDEX (venca_alm, vendet_acceso)
);

-- Code table: kind of sale. Never written by the program.
CREATE TABLE tipo_venta (
    tipov_pk   int         NOT NULL, -- see ventas_cab
    tipov_desc varchar(60),
    PRIMARY KEY (tipov_pk)
);

-- A parked counter sale, or an open ticket of the touch screen. A touch ticket has no vente_alm and no caja_pk; every list of touch
-- tickets must ask for that. Local.
CREATE TABLE ventas_temp (
    ven_pk2        int           NOT NULL,  -- ticket number
    tipov_pk       int,                     -- counter: kind of sale; touch: number of the stored sale that was reopened, 0 or null = none
    cli_pk         int,                     -- customer
    cli_alm        int,                     -- the customer's warehouse
    banco_pk       int,                     -- bank of the card payment
    usu_pk         int,                     -- user
    vente_importe  decimal(12,2) DEFAULT 0, -- running total of a touch ticket
    vente_efectivo decimal(12,2) DEFAULT 0, -- cash typed so far
    vente_tarjeta  decimal(12,2) DEFAULT 0, -- card amount typed so far
    vente_comision decimal(12,2) DEFAULT 0, -- free
    vente_dto      decimal(12,2) DEFAULT 0, -- discount on the whole sale
    vente_dto_porc decimal(5,2),            -- the percentage that was typed for it; null where an amount was
    vente_obs      varchar(255),            -- remarks
    vente_fecha    date,                    -- parked on
    vente_hora     time,                    -- parked at
    vente_valein   decimal(12,2) DEFAULT 0, -- voucher amount typed so far
    vente_valeout  decimal(12,2) DEFAULT 0, -- free
    caja_pk        int,                     -- register; null on touch tickets
    vente_alm      int,                     -- warehouse; null on touch tickets
    vente_mesa     int,                     -- touch: n = table n, -n = bar place n
    forpa_pk       int,                     -- payment method
    pag_term_pk    int,                     -- payment term
    PRIMARY KEY (ven_pk2), INDEX (caja_pk, vente_alm), INDEX (vente_mesa)
);

-- A line of a parked sale or open ticket. Local.
CREATE TABLE ventas_det_temp (
    ventemp_pk      int           NOT NULL,  -- line number
    ven_pk2         int,                     -- ticket
    art_pk          int,                     -- article
    tdet_pk         int           DEFAULT 0, -- as in ventas_det; 2 on the lines of a reopened touch ticket
    ventemp_cant    decimal(12,3),           -- quantity
    ventemp_importe decimal(12,3),           -- unit price with VAT; -9999 = gift
    ventemp_dto     decimal(12,6) DEFAULT 0, -- discount, percent
    talla_pk        int,                     -- size row
    talla_alm       decimal(12,3),           -- counter: the size row's warehouse; touch: how many the kitchen has been told of
    ventemp_alm     int,                     -- warehouse
    ventemp_recargo decimal(12,2),           -- equivalence surcharge, percent
    ventemp_iva     decimal(12,2),           -- VAT, percent
    vendet_pk2      int,                     -- the sold line that comes back
    cod_pk          int,                     -- the further barcode that was scanned
    art_pk2         int,                     -- as in ventas_det
    PRIMARY KEY (ventemp_pk), INDEX (ven_pk2), INDEX (art_pk)
);

-- A stored sale that was reopened: the central database forgets it in the next exchange, which ends this row. Paid anew, it is sent again.
CREATE TABLE ventas_reabiertas (
    reab_pk   int      NOT NULL,                           -- its number
    reab_alm  int      NOT NULL,                           -- the warehouse that had stored it
    reab_hora datetime NOT NULL DEFAULT current_timestamp, -- when it was reopened
    PRIMARY KEY (reab_pk, reab_alm)
);

-- Where a table or bar place stands on the floor plan. Local, one plan a database.
CREATE TABLE salon (
    salon_pk int NOT NULL, -- 1 to 20 table, -1 to -10 bar place
    x        int,          -- in plan units
    y        int,          -- in plan units
    PRIMARY KEY (salon_pk)
);

-- ---- Cash register ----------------------------------------------------------------------------------------------------------------------

-- A cash register.
CREATE TABLE cajas (
    caja_pk         int           NOT NULL, -- register number, over all warehouses; a terminal's ini file names it
    caja_desc       varchar(60),
    caja_limiteefec decimal(12,2),          -- free (the limit in force is setting 1)
    caja_alm        int,                    -- warehouse
    caja_acceso     datetime      NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp,
    PRIMARY KEY (caja_pk)
);

-- A session of a register, from opening to closing. Open while cajac_horac is null.
CREATE TABLE cajas_cab (
    cajac_pk            int           NOT NULL,  -- session number
    cajac_alm           int           NOT NULL,  -- warehouse
    caja_pk             int,                     -- register
    usu_pk              int,                     -- opened by
    usu_usu_pk          int,                     -- closed by
    cajac_fecha         date,                    -- opened on
    cajac_horaa         time,                    -- opened at
    cajac_horac         time,                    -- closed at; null = open
    cajac_cambio        decimal(12,2) DEFAULT 0, -- cash at opening
    cajac_remanente     decimal(12,2),           -- cash counted at closing
    cajac_retirada      decimal(12,2) DEFAULT 0, -- cash taken out meanwhile
    cajac_descuadre     decimal(12,2),           -- difference found at closing
    cajac_numavisos     int           DEFAULT 0, -- warnings of too much cash
    cajac_queda_en_caja decimal(12,2),           -- cash left for the next session
    cajac_tarjeta       decimal(12,2),           -- card total counted at closing
    cajac_rotura        decimal(12,2),           -- broken goods, at the prices of the closing
    cajac_defectuoso    decimal(12,2),           -- faulty goods, likewise
    cajac_acceso        datetime      NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp,
    PRIMARY KEY (cajac_pk, cajac_alm), INDEX (caja_pk, cajac_alm, cajac_horac), INDEX (cajac_fecha), INDEX (cajac_acceso)
);

-- A movement of a register session. A stored sale has one at most.
CREATE TABLE caja_det (
    cajad_pk      int           NOT NULL,  -- movement number
    cajac_pk      int           NOT NULL,  -- session
    cajac_alm     int           NOT NULL,  -- the session's warehouse
    tipooc_pk     int,                     -- kind (tipo_operacaja): 1 opening, 2 closing, 8 partial closing, otherwise the sale's
                                           --   tipov_pk + 2
    cajad_importe decimal(12,2),           -- amount; null for a partial closing that nobody has counted
    cajad_fecha   date,                    -- date
    cajad_hora    time,                    -- time
    ven_pk        int,                     -- sale; null on openings and closings
    venca_alm     int,                     -- the sale's warehouse
    cajad_acceso  datetime      NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp,
    PRIMARY KEY (cajac_pk, cajac_alm, cajad_pk), INDEX (cajad_pk), INDEX (ven_pk, venca_alm), INDEX (cajad_acceso)
);

-- Code table: kind of register movement. Never written by the program; two texts are compared, see the start rows.
CREATE TABLE tipo_operacaja (
    tipooc_pk   int         NOT NULL, -- see caja_det
    tipooc_desc varchar(60),
    PRIMARY KEY (tipooc_pk)
);

-- The journal of the touch screen: tickets charged, reopened, cancelled, drawer opened. Local.
CREATE TABLE log (
    log_pk    int          NOT NULL,
    log_fecha date,                  -- date
    log_hora  time,                  -- time
    log_texto varchar(255),          -- what happened
    PRIMARY KEY (log_pk), INDEX (log_fecha)
);

-- ---- Purchasing -------------------------------------------------------------------------------------------------------------------------

-- A supplier.
CREATE TABLE proveedores (
    pro_pk         int          NOT NULL,                       -- supplier number; 1 must exist
    pro_nombre     varchar(120),
    pro_cif        varchar(14),                                 -- tax number
    pro_dir        varchar(120),                                -- street
    pro_poblacion  varchar(100),                                -- town
    pro_cp         int,                                         -- postcode as a number, shown with five digits
    prov_pk        int,                                         -- province
    pais_pk        int,                                         -- country
    pro_telefono   varchar(16),                                 -- phone
    pro_fax        varchar(16),                                 -- fax
    pro_mail       varchar(60),                                 -- e-mail
    pro_obs        varchar(255),                                -- remarks
    forpa_pk       int,                                         -- payment method; the bank account is asked for when it is 3
    pag_term_pk    int,                                         -- payment term
    pro_ccc        varchar(20)  DEFAULT '00000000000000000000', -- bank account, 20 digits
    pro_cuenta     varchar(12),                                 -- account in the accounting package
    pro_activo_sn  tinyint      DEFAULT 1,                      -- 1 active
    pro_central_sn tinyint      DEFAULT 0,                      -- 1 = stands for the central warehouse; one supplier at most
    pro_acceso     datetime     NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp,
    PRIMARY KEY (pro_pk), INDEX (pro_cif), INDEX (pro_nombre)
);

-- Which column of a supplier's file holds which field, four rows a supplier. Local.
CREATE TABLE equivalencias (
    equi_pk    int          NOT NULL,
    pro_pk     int,                   -- supplier
    equi_campo varchar(255),          -- "1" reference, "2" quantity, "3" purchase price, "4" description
    equi_equi  varchar(255),          -- column of the file, counted from "1"
    PRIMARY KEY (equi_pk), INDEX (pro_pk)
);

-- A purchase order, or a transfer between warehouses. Two column names begin with pedet_.
CREATE TABLE pedidos_cab (
    pecab_pk            int           NOT NULL,  -- order number
    pecab_alm           int           NOT NULL,  -- warehouse that owns it; for a transfer the origin
    pro_pk              int,                     -- supplier
    estped_pk           int,                     -- state (estado_pedido)
    pedet_fechasal      date,                    -- ordered, later the day of the last change of state
    pedet_fechaeen      date,                    -- received; null before
    pecab_importe       decimal(12,2) DEFAULT 0, -- amount without VAT
    pecab_importe_total decimal(12,2) DEFAULT 0, -- amount with VAT
    pecab_referencia    varchar(255),            -- delivery-note number. "PEDIDO AUTOMATICO" = made by the stock minimum; "PEDIDO DE
                                                 --   ARTICULOS MANUALES" = collects stock entered by hand, one a supplier and warehouse,
                                                 --   left out of the lists
    emp_pk              int,                     -- company
    frp_pk              int,                     -- supplier invoice that covers it; null before
    forpa_pk            int,                     -- free (read when a payment method is to be deleted)
    pecab_acceso        datetime      NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp,
    PRIMARY KEY (pecab_pk, pecab_alm), INDEX (pro_pk, estped_pk), INDEX (frp_pk), INDEX (estped_pk), INDEX (pecab_acceso)
);

-- A line of an order.
CREATE TABLE pedidos_det (
    pedet_pk          int           NOT NULL,  -- line number
    pecab_pk          int           NOT NULL,  -- order
    pecab_alm         int           NOT NULL,  -- the order's warehouse
    estped_pk         int,                     -- state of the line, same codes
    proa_pk           int,                     -- article and supplier
    talla_pk          int,                     -- size row; null for articles without sizes
    talla_alm         int,                     -- its warehouse; for a transfer the destination
    pedet_cant        decimal(12,3) DEFAULT 0, -- ordered
    pedet_cant_real   decimal(12,3) DEFAULT 0, -- received
    pedet_defectuosos decimal(12,3) DEFAULT 0, -- of these defective
    pedet_rotos       decimal(12,3) DEFAULT 0, -- of these broken
    pedet_precio      decimal(12,3),           -- purchase price without VAT
    pedet_fechaent    date,                    -- received on
    pedet_iva         decimal(12,2),           -- VAT of the article when it was received, percent; null before, and from older programs
    pedet_acceso      datetime      NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp,
    PRIMARY KEY (pecab_pk, pecab_alm, pedet_pk), INDEX (pedet_pk), INDEX (proa_pk, estped_pk, pedet_cant_real), INDEX (talla_pk, talla_alm),
    INDEX (pedet_acceso)
);

-- Code table: state of an order and of its lines. Never written by the program; one text is compared, see the start rows.
CREATE TABLE estado_pedido (
    estped_pk   int         NOT NULL, -- 1 not sent, 2 sent to the supplier, 3 received, 4 received in part, 5 withdrawn or nothing
                                      --   received, 6 negative line of a terminal, 7 automatic and not sent, 8 sent and uploaded, 9 sent
                                      --   (central copy), 10 transfer sent, 11 received from the central warehouse, 12 handed over, 13
                                      --   transfer saved and not sent
    estped_desc varchar(60),
    PRIMARY KEY (estped_pk)
);

-- A supplier's invoice. Local.
CREATE TABLE frp_factura_proveedor (
    frp_pk           int           NOT NULL,
    pro_pk           int,                    -- supplier
    forpa_pk         int,                    -- payment method
    pag_term_pk      int,                    -- payment term
    frp_numero       varchar(30),            -- the supplier's number
    frp_fecha        date,                   -- date
    frp_importe      decimal(12,3),          -- amount with VAT
    frp_exportado_sn tinyint,                -- null = not exported to accounting, 1 = exported
    PRIMARY KEY (frp_pk), INDEX (pro_pk), INDEX (frp_fecha)
);

-- A delivery read with a hand-held terminal, which writes it.
CREATE TABLE pda_ped_pedidos (
    ped_pk      int          NOT NULL,
    num_albaran varchar(100),          -- delivery-note number
    num_pedido  int,                   -- order (pecab_pk) it belongs to; null = none yet
    alm_pk      int,                   -- the order's warehouse
    PRIMARY KEY (ped_pk)
);

-- An article of such a delivery.
CREATE TABLE pda_ped_articulos (
    ped_art_pk       int           NOT NULL,
    ped_pk           int,                    -- delivery
    art_pk           int,                    -- article
    ped_art_cantidad decimal(12,3),          -- units read
    PRIMARY KEY (ped_art_pk), INDEX (ped_pk)
);

-- ---- Customers, invoices and payments ---------------------------------------------------------------------------------------------------

-- A customer. Customer 1 of each warehouse is the walk-in customer.
CREATE TABLE clientes (
    cli_pk        int          NOT NULL,  -- number within the warehouse
    cli_alm       int          NOT NULL,  -- warehouse that registered him
    tcli_pk       int          DEFAULT 1, -- type (tipo_cliente)
    cli_nombre    varchar(60),            -- first name or company
    cli_ape1      varchar(60),            -- first surname
    cli_ape2      varchar(60),            -- second surname
    cli_dir       varchar(120),           -- street
    cli_poblacion varchar(100),           -- town
    cli_telefono  varchar(16),            -- phone
    cli_fax       varchar(16),            -- fax
    cli_mail      varchar(60),            -- e-mail
    cli_sexo      varchar(1),             -- "1" man, "2" woman
    cli_cif       varchar(14),            -- tax number
    pais_pk       int,                    -- country; lists show only customers whose country and type exist
    prov_pk       int,                    -- province
    cli_obs       varchar(255),           -- remarks
    cli_cp        int,                    -- postcode as a number, shown with five digits
    cli_cuenta    varchar(12),            -- account in the accounting package
    pag_term_pk   int,                    -- payment term
    forpa_pk      int,                    -- payment method
    cli_recargo   tinyint      DEFAULT 0, -- 1 = pays the equivalence surcharge
    cli_activo_sn tinyint      DEFAULT 1, -- 1 active; customers are never deleted
    cli_acceso    datetime     NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp,
    PRIMARY KEY (cli_pk, cli_alm), INDEX (cli_cif), INDEX (cli_nombre, cli_ape1), INDEX (cli_acceso), INDEX (cli_cuenta)
);

-- A kind of customer with its discount.
CREATE TABLE tipo_cliente (
    tcli_pk   int           NOT NULL,  -- 1 ordinary, 3 staff (given to the customer record of a user)
    tcli_desc varchar(60),
    tcli_dto  decimal(12,2) DEFAULT 0, -- discount, percent
    PRIMARY KEY (tcli_pk)
);

-- An invoice or delivery note. It has no customer of its own: the sales that point to it say whose it is.
CREATE TABLE fra_cab (
    fracab_pk        int           NOT NULL,  -- document number within the warehouse (not the printed one)
    fracab_alm       int           NOT NULL,  -- warehouse
    fracab_num       varchar(30),             -- printed number from the company's series; "" on delivery notes
    fracab_tipo      int,                     -- 1 delivery note, 2 invoice
    fracab_fecha     date,                    -- date
    fracab_bruto     decimal(12,2) DEFAULT 0, -- without VAT
    fracab_importe   decimal(12,2) DEFAULT 0, -- with VAT and surcharge
    fracab_entregado decimal(12,2) DEFAULT 0, -- paid so far
    fracab_dto_glob  decimal(12,2) DEFAULT 0, -- discount on the whole document
    estfra_pk        int,                     -- state (estado_factura); below 3 it counts as the customer's debt
    pag_term_pk      int,                     -- payment term
    forpa_pk         int,                     -- payment method
    abo_pk           int           DEFAULT 0, -- credit note that cancels it; 0 none
    fracab_acceso    datetime      NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp,
    PRIMARY KEY (fracab_pk, fracab_alm), INDEX (fracab_fecha), INDEX (fracab_num), INDEX (estfra_pk), INDEX (fracab_acceso)
);

-- A line of an invoice or delivery note.
CREATE TABLE fra_det (
    fradet_pk       int           NOT NULL, -- line number
    fracab_pk       int           NOT NULL, -- document
    fracab_alm      int           NOT NULL, -- the document's warehouse
    ven_pk          int,                    -- sale it was copied from; null on an invoice made from a single sale
    venca_alm       int,                    -- the sale's warehouse
    art_pk          int,                    -- article
    fradet_cantidad decimal(12,3),          -- quantity, negative when goods come back
    fradet_unidad   decimal(12,3),          -- unit price without VAT
    fradet_dto      decimal(12,6),          -- discount, percent
    fradet_importe  decimal(12,3),          -- line amount without VAT
    fradet_iva      decimal(12,2),          -- VAT, percent
    fradet_requiv   decimal(12,2),          -- equivalence surcharge, percent
    fradet_impiva   decimal(12,3),          -- VAT amount
    fradet_imprec   decimal(12,3),          -- surcharge amount
    fradet_acceso   datetime      NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp,
    PRIMARY KEY (fracab_pk, fracab_alm, fradet_pk), INDEX (fradet_pk), INDEX (ven_pk, venca_alm), INDEX (art_pk),
    INDEX (fradet_acceso)
);

-- Code table: how far a document is paid. Never written by the program.
CREATE TABLE estado_factura (
    estfra_pk   int          NOT NULL, -- 1 not paid, 2 paid in part, 3 paid
    estfra_desc varchar(100),
    PRIMARY KEY (estfra_pk)
);

-- A credit note that cancels an invoice. Local. (Documents for returned goods are rows of fra_cab.)
CREATE TABLE abo_abono (
    abo_pk     int         NOT NULL,
    abo_numero varchar(20),          -- printed number, from settings 98 to 100
    abo_fecha  date,                 -- date
    PRIMARY KEY (abo_pk)
);

-- A due date of a customer's document or a supplier's invoice. Local.
CREATE TABLE vf_vencimiento (
    vf_pk            int           NOT NULL,
    vfe_pk           int           DEFAULT 1, -- state (vfe_estado): 1 open, 2 paid in full
    fracab_pk        int,                     -- customer document; null on supplier invoices
    fracab_alm       int,                     -- its warehouse
    frp_pk           int,                     -- supplier invoice; null on customer documents
    vf_fecha         date,                    -- due on
    vf_importe       decimal(12,3),           -- amount
    vf_pagado        decimal(12,3) DEFAULT 0, -- paid so far
    vf_fecha_ingreso date,                    -- last payment on
    vf_sinc_conta    tinyint,                 -- 1 = exported to accounting, null = not
    vf_caja_sn       tinyint       DEFAULT 0, -- 1 = the supplier was paid out of the drawer
    PRIMARY KEY (vf_pk), INDEX (fracab_pk, fracab_alm), INDEX (frp_pk), INDEX (vf_fecha, vfe_pk)
);

-- Code table: state of a due date. Never written by the program.
CREATE TABLE vfe_estado (
    vfe_pk   int         NOT NULL, -- 1 open, 2 paid in full
    vfe_desc varchar(60),
    PRIMARY KEY (vfe_pk)
);

-- A payment method.
CREATE TABLE forma_pago (
    forpa_pk   int          NOT NULL, -- number; 3 = by bank account
    forpa_desc varchar(100),
    PRIMARY KEY (forpa_pk)
);

-- A payment term.
CREATE TABLE pag_terminos (
    pag_term_pk     int          NOT NULL,
    pag_term_cod    varchar(6),             -- short code
    pag_term_desc   varchar(100),
    pag_term_plazos int,                    -- number of instalments
    pag_term_activo tinyint      DEFAULT 1, -- 1 = offered
    pag_term_acceso datetime     NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp,
    PRIMARY KEY (pag_term_pk)
);

-- An instalment of a payment term.
CREATE TABLE pag_condiciones (
    pag_cond_pk      int           NOT NULL,
    pag_term_pk      int,                     -- term
    pag_cond_cod     varchar(6),              -- short code
    pag_cond_nplazo  int,                     -- place within the term, from 1
    pag_cond_fmes    tinyint       DEFAULT 0, -- 1 = moved to the end of the month
    pag_cond_tvenc   int,                     -- offset counted in 1 months, 2 days
    pag_cond_venca   int,                     -- offset
    pag_cond_valor   decimal(12,2),           -- share of the amount, percent
    pag_cond_diafijo int           DEFAULT 0, -- fixed day of the month, 0 none
    pag_cond_acceso  datetime      NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp,
    PRIMARY KEY (pag_cond_pk), INDEX (pag_term_pk)
);

-- A bank that takes the card payments. Local.
CREATE TABLE bancos (
    banco_pk       int           NOT NULL,
    banco_desc     varchar(100),
    banco_cta      varchar(20),             -- account, 20 digits
    banco_comi     decimal(12,2) DEFAULT 0, -- commission on card payments, percent
    banco_telefono varchar(16),             -- phone
    banco_fax      varchar(16),             -- fax
    banco_mail     varchar(60),             -- e-mail
    banco_cuenta   varchar(12),             -- account in the accounting package
    PRIMARY KEY (banco_pk)
);

-- A VAT rate. Local. Families copy the two rates.
CREATE TABLE tipo_iva (
    iva_pk         int           NOT NULL,
    iva_valor      decimal(12,3),          -- VAT, percent
    iva_recargo    decimal(12,3),          -- equivalence surcharge, percent
    iva_desc       varchar(30),
    iva_cuenta     varchar(30),            -- account of VAT due
    iva_cuenta_sop varchar(20),            -- account of VAT on purchases
    iva_cuenta_rec varchar(20),            -- account of the surcharge
    iva_cuenta_rep varchar(20),            -- account of VAT on sales
    PRIMARY KEY (iva_pk)
);

-- ---- Users ------------------------------------------------------------------------------------------------------------------------------

-- Somebody who logs in.
CREATE TABLE usuarios (
    usu_pk        int          NOT NULL,
    car_pk        int,                    -- job (cargo)
    perf_pk       int,                    -- profile
    pais_pk       int,                    -- country
    prov_pk       int,                    -- province
    usu_nombre    varchar(60),            -- first name
    usu_ape1      varchar(60),            -- first surname
    usu_ape2      varchar(60),            -- second surname
    usu_dni       varchar(10),            -- identity number; the user's customer record has it as tax number
    usu_ss        varchar(14),            -- social-security number
    usu_dir       varchar(120),           -- street
    usu_poblacion varchar(100),           -- town
    usu_cp        int,                    -- postcode as a number, shown with five digits
    usu_telefono  varchar(16),            -- phone
    usu_login     varchar(8),             -- login name, no two alike (the program checks)
    usu_clave     varchar(255),           -- salted hash of the password, never the password
    usu_activo    int          DEFAULT 1, -- 1 active, 2 inactive (not 0)
    usu_acceso    datetime     NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp,
    PRIMARY KEY (usu_pk), INDEX (usu_login), INDEX (usu_dni)
);

-- A job in the shop.
CREATE TABLE cargo (
    car_pk   int         NOT NULL, -- number; 2 is given to new users
    car_desc varchar(60),
    PRIMARY KEY (car_pk)
);

-- A set of permissions; every user has one.
CREATE TABLE perfiles (
    perf_pk     int          NOT NULL, -- number; 1 holds every permission and cannot be changed, 2 is given to new users
    perf_desc   varchar(120),
    perf_acceso datetime     NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp,
    PRIMARY KEY (perf_pk)
);

-- A permission. Never written by the program.
CREATE TABLE permisos (
    per_pk     int         NOT NULL, -- number; the order of the list; some are hidden by settings
    per_desc   varchar(60),          -- text; a "*" marks the permission of a whole menu
    per_nombre varchar(15),          -- the name that the program asks for, "cier_caja"
    PRIMARY KEY (per_pk), UNIQUE (per_nombre)
);

-- A permission that a profile grants.
CREATE TABLE perm_perf (
    pp_pk   int NOT NULL,
    per_pk  int,          -- permission
    perf_pk int,          -- profile
    PRIMARY KEY (pp_pk), INDEX (perf_pk, per_pk)
);

-- A warehouse in which a user works.
CREATE TABLE usa_usuario_almacen (
    usu_pk     int      NOT NULL, -- user
    alm_pk     int      NOT NULL, -- warehouse
    usa_acceso datetime NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp,
    PRIMARY KEY (usu_pk, alm_pk)
);

-- ---- Companies, warehouses and places ---------------------------------------------------------------------------------------------------

-- A company under which the shop sells, with its invoice series.
CREATE TABLE empresa (
    emp_pk        int          NOT NULL,
    dp_pk         int,                    -- address (dp_dirpostal)
    emp_desc      varchar(255),           -- legal name
    emp_cif       varchar(14),            -- tax number
    emp_activa_sn tinyint      DEFAULT 1, -- 1 active
    emp_iva_sn    tinyint      DEFAULT 1, -- 1 = its documents show VAT
    emp_fact_pre  varchar(10),            -- invoice numbers: text in front
    emp_fact_num  int          DEFAULT 1, -- the next invoice's number
    emp_fact_suf  varchar(10),            -- text behind
    emp_abo_pre   varchar(10),            -- the same for documents with a negative total
    emp_abo_num   int          DEFAULT 1, -- the next one's number
    emp_abo_suf   varchar(10),            -- text behind
    emp_cc_caja   varchar(20),            -- accounting account of cash
    emp_cc_ventas varchar(20),            -- of sales
    emp_cc_gastos varchar(20),            -- of expenses
    emp_cc_devol  varchar(20),            -- of returns
    emp_cc_compra varchar(20),            -- of purchases
    emp_cc_vale   varchar(20),            -- of vouchers
    emp_cc_dcto   varchar(20),            -- of discounts
    emp_acceso    datetime     NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp,
    PRIMARY KEY (emp_pk)
);

-- A warehouse that sells for a company.
CREATE TABLE emp_alm (
    emp_pk      int      NOT NULL, -- company
    alm_pk      int      NOT NULL, -- warehouse
    empa_acceso datetime NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp,
    PRIMARY KEY (emp_pk, alm_pk), INDEX (alm_pk)
);

-- A company's address.
CREATE TABLE dp_dirpostal (
    dp_pk        int          NOT NULL,
    pais_pk      int,                   -- country
    prov_pk      int,                   -- province
    cp_pk        int,                   -- postcode, as a number
    dp_poblacion varchar(100),          -- town
    dp_calle     varchar(200),          -- street
    dp_numero    varchar(10),           -- house number
    dp_telefono  varchar(20),           -- phone
    dp_fax       varchar(20),           -- fax
    dp_acceso    datetime     NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp,
    PRIMARY KEY (dp_pk)
);

-- A warehouse, that is a shop.
CREATE TABLE almacenes (
    alm_pk              int         NOT NULL,
    alm_nombre          varchar(50),
    alm_acceso          datetime    NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp,
    alm_central_sn      tinyint     DEFAULT 0, -- 1 = the central warehouse; no window sets it
    alm_ult_actualiz    datetime,              -- start of its last synchronisation, by the central clock; its shop notes it, too
    alm_actualizando_sn tinyint     DEFAULT 0, -- 1 = a synchronisation runs and holds the lock; in the central database only
    alm_parc_actualiz   datetime,              -- there the last sign of life of that run; in the shop its start by the shop's clock
    alm_perdidas_sn     tinyint     DEFAULT 0, -- in the shop: 1 = it goes on from a copy, and lacks what the centre has got from it
    alm_encargados_sn   tinyint     DEFAULT 0, -- in the shop: 1 = its own managers have stayed, since the centre has named none
    PRIMARY KEY (alm_pk)
);

-- A message between shops on one database: please keep or send me this article. Local.
CREATE TABLE reservas (
    reserva_pk     int          NOT NULL,
    reserva_alm    int          NOT NULL, -- warehouse that wrote it
    reserva_ref    varchar(60),           -- the article's supplier reference
    reserva_art    int,                   -- size row (talla_pk) of the warehouse asked
    reserva_cant   int,                   -- units
    reserva_desde  int,                   -- warehouse that asks
    reserva_hasta  int,                   -- warehouse addressed
    reserva_estado int,                   -- 1 request, 2 accepted, 3 refused
    reserva_obs    varchar(255),          -- free
    PRIMARY KEY (reserva_pk, reserva_alm), INDEX (reserva_hasta, reserva_estado)
);

-- Scratch of the synchronisation: stock per article, summed. Needed in the local and the central database.
CREATE TABLE temp (
    art_pk    int,            -- article
    art_stock decimal(12,3),  -- sum over its size rows
    INDEX (art_pk)
);

-- A country.
CREATE TABLE pais (
    pais_pk     int          NOT NULL, -- number; 1 = Spain, the only one whose postcodes are remembered
    pais_desc   varchar(100),
    pais_cod    varchar(2),            -- ISO code
    pais_acceso datetime     NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp,
    PRIMARY KEY (pais_pk)
);

-- A province.
CREATE TABLE provincia (
    prov_pk     int          NOT NULL, -- number; in Spain the official code, the first two digits of the postcodes
    pais_pk     int,                   -- country
    prov_desc   varchar(100),
    prov_acceso datetime     NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp,
    PRIMARY KEY (prov_pk), INDEX (pais_pk)
);

-- A postcode with its town. Grows as addresses are typed. Local.
CREATE TABLE cp (
    cp_pk        int          NOT NULL, -- the postcode as a number
    cp_municipio varchar(100),          -- town
    prov_pk      int,                   -- province
    cp_distrito  varchar(100),          -- district
    PRIMARY KEY (cp_pk)
);

-- A holiday, for the calendars. Local.
CREATE TABLE festivos (
    fecha   date    NOT NULL,
    parcial tinyint NOT NULL DEFAULT 1, -- kind: 1 shown in red, 2 in blue
    PRIMARY KEY (fecha)
);

-- A vehicle that takes goods away. Local.
CREATE TABLE transportes (
    trans_pk        int         NOT NULL,
    trans_matricula varchar(20), -- number plate
    trans_nombre    varchar(60), -- who drives it, or whose it is
    PRIMARY KEY (trans_pk)
);

-- A remark to choose from. Local.
CREATE TABLE observaciones (
    observaciones_pk   int          NOT NULL,
    observaciones_desc varchar(255),
    PRIMARY KEY (observaciones_pk)
);

-- ---- System -----------------------------------------------------------------------------------------------------------------------------

-- A numbered setting of one warehouse. Read and written by the settings service only.
CREATE TABLE descriptores (
    desc_pk     int          NOT NULL, -- setting number
    desc_alm    int          NOT NULL, -- warehouse
    desc_codigo varchar(255),          -- the value, as text; on = "1"
    desc_desc   varchar(255),          -- what it is
    PRIMARY KEY (desc_pk, desc_alm)
);

-- The next key of a table. Rows come with the installation; a table without one gets no keys. Local.
CREATE TABLE indices (
    indi_tabla    varchar(30) NOT NULL,           -- table
    indi_pk       int         NOT NULL DEFAULT 1, -- the next key to hand out
    indi_tabla_pk varchar(30),                    -- its key column
    PRIMARY KEY (indi_tabla)
);

-- The next numbers of each shop when it last exchanged with the centre. Both have them: a new database of the shop begins behind them.
CREATE TABLE numeros (
    nume_alm int         NOT NULL,           -- the shop's warehouse
    nume_que varchar(30) NOT NULL,           -- table, or emp_fact_num and emp_abo_num: a company's series, or abono: setting 99
    nume_emp int         NOT NULL DEFAULT 0, -- company of a series
    nume_pk  int         NOT NULL,           -- the next one
    PRIMARY KEY (nume_alm, nume_que, nume_emp)
);

-- A file of database/changes that this database needs no more. Local.
CREATE TABLE cambios_esquema (
    cambio_archivo varchar(100) NOT NULL,
    cambio_fecha   datetime     NOT NULL DEFAULT current_timestamp,
    PRIMARY KEY (cambio_archivo)
);

-- A language of the program.
CREATE TABLE idi_idioma (
    idi_pk     int         NOT NULL,
    idi_desc   varchar(20),
    idi_cod    varchar(2),            -- code, "ES"
    idi_activo tinyint     DEFAULT 1, -- 1 = offered
    idi_imagen varchar(60),           -- path of its flag
    idi_acceso datetime    NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp,
    PRIMARY KEY (idi_pk)
);

-- A text of the program in one language.
CREATE TABLE multileng (
    multil_codigo int          NOT NULL, -- text number, as in the tags "I:10058#"
    idi_pk        int          NOT NULL, -- language
    multil_desc   varchar(255),          -- the text; ~n, ~r and ~t for line breaks and tabs, %1, %2 for values
    multil_acceso datetime     NOT NULL DEFAULT current_timestamp ON UPDATE current_timestamp,
    PRIMARY KEY (idi_pk, multil_codigo), INDEX (multil_acceso)
);

-- ---- Views ------------------------------------------------------------------------------------------------------------------------------
-- For the owner's own queries, who knows neither the names of the tables nor which lines of a sale count. They run with the rights of
-- whoever asks, so that a shop can move to another server.

-- All that was sold, in plain words: a payment for a reserved sale only repeats its lines.
CREATE SQL SECURITY INVOKER VIEW articulos_vendidos AS
SELECT PERIOD_DIFF(DATE_FORMAT(CURDATE(), '%Y%m'), DATE_FORMAT(venca_fecha, '%Y%m')) AS hace_meses,
    DATE_FORMAT(venca_fecha, '%Y-%m') AS mes, venca_fecha AS fecha, art_desc AS articulo, famart_desc AS familia, tipta_desc AS talla,
    color_desc AS color, alm_nombre AS almacen, vendet_cant AS unidades, vendet_importe AS importe
FROM ventas_det JOIN ventas_cab ON ventas_cab.ven_pk = ventas_det.ven_pk AND ventas_cab.venca_alm = ventas_det.venca_alm
    JOIN articulos ON articulos.art_pk = ventas_det.art_pk LEFT JOIN fam_articulo ON fam_articulo.famart_pk = articulos.famart_pk
    LEFT JOIN tallas ON tallas.talla_pk = ventas_det.talla_pk AND tallas.talla_alm = ventas_det.talla_alm
    LEFT JOIN tipo_talla ON tipo_talla.tipta_pk = tallas.tipta_pk LEFT JOIN color ON color.color_pk = tallas.color_pk
    LEFT JOIN almacenes ON alm_pk = ventas_cab.venca_alm
WHERE ven_pk2 IS NULL;

-- What was charged for sales at each VAT rate: net amount, VAT and surcharge, as the list of sales and the accountant's books have them. A
-- discount on the whole sale takes from each rate its share in what was sold, and one below 0 its share in what came back. Older programs
-- shared out the cents otherwise; their sales are "antigua".
CREATE SQL SECURITY INVOKER VIEW iva_ventas AS
WITH tipos AS (
    SELECT ventas_cab.ven_pk, ventas_cab.venca_alm, venca_fecha, venca_importe, venca_base, IFNULL(venca_imprec, 0) AS venca_imprec,
        venca_base + IFNULL(venca_impiva, 0) + IFNULL(venca_imprec, 0) AS pagado, venca_dto_lineas IS NULL AS antigua,
        IFNULL(vendet_iva, IFNULL(famart_iva, 0)) AS iva, IFNULL(vendet_requiv, 0) AS recargo,
        SUM(vendet_importe) AS importe, SUM(GREATEST(vendet_importe, 0)) AS vendido
    FROM ventas_cab JOIN ventas_det ON ventas_det.ven_pk = ventas_cab.ven_pk AND ventas_det.venca_alm = ventas_cab.venca_alm
        LEFT JOIN articulos ON articulos.art_pk = ventas_det.art_pk LEFT JOIN fam_articulo ON fam_articulo.famart_pk = articulos.famart_pk
    WHERE ven_pk2 IS NULL AND tipov_pk <> 5 GROUP BY venca_fecha, ven_pk, venca_alm, iva, recargo
), ordenados AS (
    SELECT tipos.*,
        CASE WHEN antigua OR venca_importe > pagado THEN vendido WHEN SUM(importe - vendido) OVER venta <> 0 THEN importe - vendido
            ELSE importe END AS rebajable,
        ROW_NUMBER() OVER (PARTITION BY venca_fecha, ven_pk, venca_alm
            ORDER BY importe = 0 AND vendido = 0, iva DESC, recargo DESC) AS orden,
        ROW_NUMBER() OVER (PARTITION BY venca_fecha, ven_pk, venca_alm ORDER BY ABS(importe) DESC, iva, recargo) AS tamano
    FROM tipos WINDOW venta AS (PARTITION BY venca_fecha, ven_pk, venca_alm)
), sumados AS (
    SELECT ordenados.*, importe - IFNULL((SUM(importe) OVER venta - pagado) * rebajable / NULLIF(SUM(rebajable) OVER venta, 0), 0) AS suyo,
        IF(orden = 1, pagado, ROUND(SUM(importe) OVER hasta, 2) - IFNULL(ROUND(
            (venca_importe - pagado) * SUM(rebajable) OVER hasta / NULLIF(SUM(rebajable) OVER venta, 0), 2), 0)) AS hasta_este
    FROM ordenados WINDOW venta AS (PARTITION BY venca_fecha, ven_pk, venca_alm),
        hasta AS (PARTITION BY venca_fecha, ven_pk, venca_alm ORDER BY orden DESC)
), rebajados AS (
    SELECT venca_fecha, ven_pk, venca_alm, venca_base, venca_imprec, pagado, iva, recargo, orden, IF(antigua, orden, tamano) = 1 AS cuadra,
        IF(antigua, suyo, hasta_este - IFNULL(LAG(hasta_este) OVER hasta, 0)) AS suyo
    FROM sumados WINDOW hasta AS (PARTITION BY venca_fecha, ven_pk, venca_alm ORDER BY orden DESC)
), redondeados AS (
    SELECT rebajados.*, ROUND(suyo, 2) AS total, ROUND(suyo / (1 + (iva + recargo) / 100), 2) AS neto,
        ROUND(ROUND(suyo / (1 + (iva + recargo) / 100), 2) * recargo / 100, 2) AS de_recargo
    FROM rebajados
), cuadrados AS (
    SELECT venca_fecha, venca_alm, iva, recargo, total + IF(orden = 1, pagado - SUM(total) OVER venta, 0) AS importe,
        neto + IF(cuadra, venca_base - SUM(neto) OVER venta, 0) AS base,
        de_recargo + IF(cuadra, venca_imprec - SUM(de_recargo) OVER venta, 0) AS cuota_recargo
    FROM redondeados WINDOW venta AS (PARTITION BY venca_fecha, ven_pk, venca_alm)
)
SELECT PERIOD_DIFF(DATE_FORMAT(CURDATE(), '%Y%m'), DATE_FORMAT(venca_fecha, '%Y%m')) AS hace_meses,
    DATE_FORMAT(venca_fecha, '%Y-%m') AS mes, venca_fecha AS fecha, alm_nombre AS almacen, iva, recargo,
    base, importe - base - cuota_recargo AS cuota_iva, cuota_recargo, importe
FROM cuadrados LEFT JOIN almacenes ON alm_pk = venca_alm;

-- The users without their passwords.
CREATE SQL SECURITY INVOKER VIEW empleados AS
SELECT usu_pk, car_pk, perf_pk, pais_pk, prov_pk, usu_nombre, usu_ape1, usu_ape2, usu_dni, usu_ss, usu_dir, usu_poblacion, usu_cp,
    usu_telefono, usu_login, usu_activo, usu_acceso
FROM usuarios;
