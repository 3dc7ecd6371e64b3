#!/usr/bin/env python3
"""Prints the rows of the demo shop: clothes and shoes, with a small bar in the corner, open for six weeks up to yesterday.

What the shop has lies in the tables below. What happened in it is played day by day: deliveries come in, customers buy, pay and
bring back, registers open and close. So stocks, totals and books agree. The same day always gives the same shop; another day
than today may be given, as 2027-03-01.
"""
import random
import sys
from collections import defaultdict
from datetime import date, time, timedelta
from decimal import ROUND_HALF_UP, Decimal
from itertools import count
from textwrap import wrap

TODAY = date.fromisoformat(sys.argv[1]) if len(sys.argv) > 1 else date.today()
OPENING = TODAY - timedelta(weeks=6)
chance = random.Random(1)

# ---- What the shop has -------------------------------------------------------------------------------------------------------------------

SETTINGS = {
    28: "1", 34: "1", 56: "1", 69: "1",         # several suppliers and barcodes, related articles, price lists
    53: "1",                                    # the touch screen begins with what sells best
    32: "1", 35: "1", 91: "1",                  # sizes and colours, seasons, whole units only
    46: "1", 8: "1000",                         # customers may owe up to a thousand euros
    133: "Almendro Moda y Café", 134: "Calle Nueva, 12", 135: "951000012", 137: "B99000010", 138: "29005 Málaga",
}

USERS = [  # login, first name, surnames, sex
    ("lucia", "LUCÍA", "MORENO", "GIL", "2"),
    ("daniel", "DANIEL", "CANO", "VEGA", "1"),
]

SUPPLIERS = [  # model numbers begin with, name, town, postcode, province, payment term
    ("ALB", "CONFECCIONES ALBORÁN, S.L.", "ANTEQUERA", 29200, 29, 2),
    ("RS", "TEJIDOS RÍO SECO, S.L.", "SABADELL", 8201, 8, 3),
    ("PN", "PUNTO NORTE, S.L.", "IGUALADA", 8700, 8, 3),
    ("ZP", "ZAPATERÍA DE LA PALMA, S.L.", "ELCHE", 3201, 3, 3),
    ("MC", "MARROQUINERÍA CASTILLO, S.L.", "UBRIQUE", 11600, 11, 2),
    ("B", "DISTRIBUCIONES LA ALACENA, S.L.", "MÁLAGA", 29006, 29, 1),
]

COLOURS = "BLANCO NEGRO GRIS MARINO AZUL CELESTE ROJO GRANATE ROSA VERDE CAQUI BEIGE CAMEL MARRÓN MOSTAZA VAQUERO".split()

PRICES = [Decimal(f"{euros}.95") for euros in (3, 4, 5, 7, 9, 12, 14, 16, 19, 22, 25, 29, 35, 39, 45, 49, 59, 69, 79, 89, 99)]

# A family has sizes, colours and a supplier. Its articles: season (V summer, I winter, * always), what it is, the price it begins at, and
# the kinds, of which every two are a step dearer.
GOODS = [
    ("CAMISETAS Y POLOS", "S M L XL", "BLANCO NEGRO GRIS MARINO ROJO VERDE MOSTAZA", "ALB", [
        ("*", "CAMISETA", "9.95", "BÁSICA MUJER, BÁSICA HOMBRE, CUELLO PICO MUJER, CUELLO PICO HOMBRE, MANGA LARGA HOMBRE"),
        ("*", "CAMISETA", "14.95", "RAYAS MUJER, MANGA LARGA MUJER, ALGODÓN ORGÁNICO MUJER, ALGODÓN ORGÁNICO HOMBRE, ESTAMPADA MUJER"),
        ("V", "TOP", "9.95", "TIRANTES MUJER, CANALÉ MUJER, HALTER MUJER, LINO MUJER"),
        ("V", "POLO", "22.95", "PIQUÉ HOMBRE, PIQUÉ MUJER, BICOLOR HOMBRE, PUNTO FINO HOMBRE"),
    ]),
    ("CAMISAS Y BLUSAS", "S M L XL", "BLANCO CELESTE MARINO ROSA BEIGE", "ALB", [
        ("*", "CAMISA", "29.95", "POPELÍN HOMBRE, POPELÍN MUJER, VAQUERA HOMBRE, VAQUERA MUJER, OXFORD HOMBRE, RAYAS HOMBRE"),
        ("I", "CAMISA", "35.95", "FRANELA CUADROS HOMBRE, FRANELA CUADROS MUJER, PANA HOMBRE"),
        ("V", "CAMISA", "29.95", "MANGA CORTA HOMBRE, CUELLO MAO HOMBRE, LINO HOMBRE, LINO MUJER"),
        ("*", "BLUSA", "22.95", "BÁSICA, VOLANTES, ESTAMPADO FLORES, PLUMETI, LAZADA, SATINADA"),
    ]),
    ("PUNTO Y SUDADERAS", "S M L XL", "NEGRO GRIS MARINO GRANATE BEIGE CAMEL VERDE", "PN", [
        ("I", "JERSEY", "25.95", "CUELLO PICO HOMBRE, CUELLO CAJA MUJER, CUELLO ALTO HOMBRE, CUELLO ALTO MUJER, OCHOS HOMBRE, OCHOS MUJER"),
        ("I", "JERSEY", "45.95", "LANA MERINO HOMBRE, LANA MERINO MUJER, MEZCLA CACHEMIR MUJER"),
        ("*", "SUDADERA", "22.95", "BÁSICA MUJER, BÁSICA HOMBRE, CAPUCHA MUJER, CAPUCHA HOMBRE, CREMALLERA HOMBRE"),
        ("*", "CHAQUETA DE PUNTO", "29.95", "BOTONES MUJER, CREMALLERA HOMBRE, LARGA MUJER"),
        ("V", "JERSEY", "25.95", "RAYAS MUJER, ALGODÓN FINO HOMBRE, CALADO MUJER"),
    ]),
    ("PANTALONES Y VAQUEROS", "38 40 42 44 46", "VAQUERO NEGRO MARINO BEIGE CAQUI", "RS", [
        ("*", "VAQUERO", "35.95", "RECTO MUJER, RECTO HOMBRE, PITILLO MUJER, AJUSTADO HOMBRE, CAMPANA MUJER, ANCHO MUJER"),
        ("*", "PANTALÓN", "29.95", "CHINO HOMBRE, CHINO MUJER, CARGO HOMBRE, CARGO MUJER, DE VESTIR HOMBRE, DE VESTIR MUJER"),
        ("I", "PANTALÓN", "35.95", "PANA HOMBRE, PANA MUJER, PAÑO MUJER"),
        ("V", "PANTALÓN", "29.95", "CULOTTE MUJER, TOBILLERO MUJER, LINO HOMBRE, LINO MUJER"),
        ("V", "BERMUDA", "22.95", "VAQUERA HOMBRE, DEPORTE HOMBRE, VESTIR HOMBRE, LINO HOMBRE"),
    ]),
    ("VESTIDOS Y FALDAS", "36 38 40 42 44", "NEGRO ROJO MARINO VERDE ROSA", "RS", [
        ("V", "VESTIDO", "29.95", "TIRANTES, CAMISERO, CRUZADO, LINO, IBICENCO, LARGO FLORES"),
        ("I", "VESTIDO", "39.95", "DE PUNTO, CUELLO BEBÉ, PANA, MANGA LARGA FLORES, TERCIOPELO"),
        ("*", "FALDA", "25.95", "TUBO, VAQUERA, CRUZADA, PLISADA, MIDI SATINADA"),
        ("*", "MONO", "45.95", "VAQUERO, CAMISERO, LARGO"),
    ]),
    ("ABRIGOS Y CHAQUETAS", "S M L XL", "NEGRO MARINO CAMEL GRIS CAQUI", "RS", [
        ("I", "ABRIGO", "79.95", "PAÑO CORTO MUJER, TRES CUARTOS HOMBRE, PAÑO LARGO MUJER, PAÑO LARGO HOMBRE, CAPUCHA MUJER"),
        ("I", "PLUMAS", "59.95", "LIGERO MUJER, LIGERO HOMBRE, LARGO MUJER, CAPUCHA HOMBRE"),
        ("*", "CAZADORA", "49.95", "VAQUERA MUJER, VAQUERA HOMBRE, BÓMBER HOMBRE, ANTELINA MUJER"),
        ("*", "AMERICANA", "59.95", "PUNTO HOMBRE, ENTALLADA MUJER, LANA FRÍA HOMBRE, CUADROS MUJER"),
        ("*", "GABARDINA", "79.95", "CLÁSICA MUJER, CLÁSICA HOMBRE"),
    ]),
    ("NIÑOS", "4 6 8 10 12", "BLANCO MARINO ROJO ROSA VERDE GRIS", "ALB", [
        ("*", "CAMISETA NIÑOS", "7.95", "BÁSICA, RAYAS, DINOSAURIO, ESTRELLAS, MANGA LARGA"),
        ("*", "SUDADERA NIÑOS", "16.95", "BÁSICA, CAPUCHA, COHETE"),
        ("*", "PANTALÓN NIÑOS", "14.95", "CHÁNDAL, CHINO, VAQUERO"),
        ("V", "VESTIDO NIÑA", "19.95", "FLORES, CUADRO VICHY, VOLANTES"),
        ("I", "ABRIGO NIÑOS", "39.95", "CHUBASQUERO FORRADO, PLUMAS, TRENCA"),
    ]),
    ("ZAPATOS DE MUJER", "36 37 38 39 40", "NEGRO MARRÓN BEIGE ROJO CAMEL", "ZP", [
        ("I", "BOTÍN", "49.95", "CHELSEA, CORDONES, TACÓN ANCHO, COWBOY"),
        ("I", "BOTA", "69.95", "PLANA MUJER, CAÑA ALTA MUJER, MOSQUETERA MUJER"),
        ("*", "BAILARINA", "25.95", "PIEL, ANTE, HEBILLA"),
        ("*", "ZAPATO", "39.95", "SALÓN MUJER, MOCASÍN MUJER, TACÓN ALTO MUJER"),
        ("*", "DEPORTIVA", "35.95", "BLANCA MUJER, RETRO MUJER, PLATAFORMA MUJER"),
        ("V", "SANDALIA", "29.95", "PLANA MUJER, TIRAS MUJER, CUÑA MUJER, ESPARTO MUJER"),
        ("V", "ALPARGATA", "16.95", "BÁSICA, CINTAS, CUÑA"),
    ]),
    ("ZAPATOS DE HOMBRE", "40 41 42 43 44 45", "NEGRO MARRÓN MARINO CAMEL", "ZP", [
        ("*", "ZAPATO", "49.95", "NÁUTICO HOMBRE, MOCASÍN HOMBRE, BLUCHER HOMBRE, OXFORD HOMBRE"),
        ("I", "BOTA", "59.95", "SAFARI HOMBRE, CHELSEA HOMBRE, MONTAÑA HOMBRE"),
        ("*", "DEPORTIVA", "39.95", "CLÁSICA HOMBRE, RETRO HOMBRE, RUNNING HOMBRE"),
        ("V", "SANDALIA", "29.95", "CRUZADA HOMBRE, PIEL HOMBRE"),
    ]),
    ("CALCETINES Y ROPA INTERIOR", "S M L", "BLANCO NEGRO GRIS MARINO", "PN", [
        ("*", "CALCETÍN", "3.95", "ALGODÓN HOMBRE, ALGODÓN MUJER, INVISIBLE, DEPORTE, FANTASÍA"),
        ("*", "MEDIAS", "4.95", "TRANSPARENTES, TUPIDAS, DE RED"),
        ("*", "BÓXER", "7.95", "ALGODÓN, ESTAMPADO"),
        ("I", "PIJAMA", "22.95", "FRANELA MUJER, FRANELA HOMBRE, POLAR MUJER"),
    ]),
    ("BOLSOS Y COMPLEMENTOS", "U", "NEGRO MARRÓN CAMEL ROJO GRANATE", "MC", [
        ("*", "BOLSO", "29.95", "BANDOLERA, DE MANO, MOCHILA, CUBO, SHOPPER"),
        ("*", "CINTURÓN", "14.95", "PIEL HOMBRE, PIEL MUJER, TRENZADO"),
        ("*", "CARTERA", "16.95", "TARJETERO, MONEDERO, PIEL HOMBRE, PIEL MUJER"),
        ("I", "BUFANDA", "12.95", "LANA, CUADROS, PUNTO GRUESO"),
        ("I", "GUANTES", "9.95", "LANA, TÁCTILES, PIEL"),
        ("I", "GORRO", "9.95", "PUNTO, POMPÓN"),
        ("V", "SOMBRERO", "14.95", "DE PAJA, PESCADOR, PANAMÁ"),
        ("V", "PAÑUELO", "9.95", "ALGODÓN, ESTAMPADO, SEDA"),
    ]),
]

# The bar's articles, those that are asked for most first.
BAR = [
    ("CAFÉS E INFUSIONES", "CAFÉ CON LECHE 1.50, CAFÉ SOLO 1.20, CAFÉ CORTADO 1.30, CAFÉ DESCAFEINADO 1.50, TÉ VERDE 1.40, CAPUCHINO 1.90, "
                           "MANZANILLA 1.30, CACAO CON LECHE 1.70, TÉ ROJO 1.40, POLEO MENTA 1.30"),
    ("BEBIDAS FRÍAS", "AGUA 1.20, CERVEZA 1.80, ZUMO DE NARANJA 2.60, REFRESCO DE COLA 1.90, COPA DE VINO 2.50, REFRESCO DE NARANJA 1.90, "
                      "CERVEZA SIN ALCOHOL 1.80, TÓNICA 2.00, AGUA CON GAS 1.50"),
    ("DESAYUNOS Y MERIENDAS", "TOSTADA CON TOMATE 1.90, CRUASÁN 1.50, PITUFO MIXTO 2.60, TOSTADA CON MANTEQUILLA 1.60, "
                              "PITUFO DE JAMÓN 2.90, NAPOLITANA 1.70, TARTA DE QUESO 3.50, BIZCOCHO DE LIMÓN 2.40, MAGDALENA 1.00"),
]

# Articles shown beside each other: what goes together, and at the bar what is asked for instead.
RELATED = [
    ("CAFÉ CON LECHE", "CAFÉ DESCAFEINADO"), ("CAFÉ CON LECHE", "CAFÉ CORTADO"), ("CERVEZA", "CERVEZA SIN ALCOHOL"),
    ("AGUA", "AGUA CON GAS"), ("REFRESCO DE COLA", "REFRESCO DE NARANJA"),
    ("VAQUERO RECTO HOMBRE", "CINTURÓN PIEL HOMBRE"), ("VAQUERO RECTO MUJER", "CINTURÓN PIEL MUJER"),
]

COMPANIES = ["HOTEL MIRADOR DEL PUERTO, S.L.", "ACADEMIA SOLARES, S.L.", "CLÍNICA DENTAL ALAMEDA, S.L.", "MERCERÍA EL DEDAL, S.L."]
WOMEN = "MARÍA CARMEN ANA LAURA ISABEL CRISTINA MARTA PAULA ELENA ROCÍO SILVIA PATRICIA ROSA BEATRIZ INMACULADA NURIA ALBA TERESA".split()
MEN = "ANTONIO JOSÉ MANUEL FRANCISCO JAVIER CARLOS MIGUEL RAFAEL PEDRO ÁNGEL ALEJANDRO SERGIO PABLO FERNANDO JORGE LUIS".split()
SURNAMES = """GARCÍA LÓPEZ MARTÍN SÁNCHEZ PÉREZ GONZÁLEZ RUIZ JIMÉNEZ MORENO MUÑOZ ROMERO TORRES NAVARRO DOMÍNGUEZ RAMOS GIL SERRANO MOLINA
    ORTEGA DELGADO CASTRO ORTIZ MARÍN IGLESIAS MEDINA CORTÉS GUERRERO LOZANO CANO PRIETO CALVO GALLEGO VIDAL LEÓN HERRERA""".split()
STREETS = ["CALLE LARIOS", "CALLE COMPAÑÍA", "ALAMEDA PRINCIPAL", "CALLE CARRETERÍA", "AVENIDA DE ANDALUCÍA", "CALLE VICTORIA"]
EXPENSES = ["MATERIAL DE LIMPIEZA", "BOLSAS Y PAPEL", "PRENSA", "CORREOS", "ARREGLOS DE COSTURA"]

CUSTOMER_TYPES = {1: ("GENERAL", 0), 2: ("CLIENTE HABITUAL", 5), 3: ("EMPLEADO", 20)}      # with their discount
TERMS = {1: [(0, 100)], 2: [(30, 100)], 3: [(30, 50), (60, 50)]}                           # payment terms: days and percent
CUSTOMERS_A_DAY = [14, 12, 13, 15, 21, 30]                                                 # Monday to Saturday; the bar has twice as many

# ---- Rows --------------------------------------------------------------------------------------------------------------------------------

rows = defaultdict(list)                        # by table; later events change rows that are in it already
keys = defaultdict(lambda: count(1))            # the next key of a table
for table, first in ("fam_articulo", 10), ("color", 2), ("clientes", 2), ("proveedores", 2), ("equivalencias", 5), ("usuarios", 2):
    keys[table] = count(first)                  # behind what every shop starts with


def add(table, key=None, **columns):
    row = {key: next(keys[table])} | columns if key else columns
    rows[table].append(row)
    return row


def sql(value):
    if value is None:
        return "NULL"
    return str(value) if isinstance(value, (int, Decimal)) else "'" + str(value).replace("'", "''") + "'"


def print_rows():
    for table, its_rows in rows.items():
        columns = list(dict.fromkeys(column for row in its_rows for column in row))
        lines = ["(" + ", ".join(sql(row[column]) if column in row else "DEFAULT" for column in columns) + ")" for row in its_rows]
        print(f"INSERT INTO {table} ({', '.join(columns)}) VALUES\n" + ",\n".join(lines) + ";")


def rounded(amount, places=2):
    """Halves go away from zero, as everywhere in the program."""
    return Decimal(amount).quantize(Decimal(1).scaleb(-places), ROUND_HALF_UP)


def barcode(digits):
    return digits + str(-sum(int(digit) * (3 if place % 2 else 1) for place, digit in enumerate(digits)) % 10)


def identity_number(number):
    return f"{number:08}" + "TRWAGMYFPDXBNJZSQVHLCKE"[number % 23]


def tax_number(number):
    digits = f"{number:07}"
    doubled = "".join(str(2 * int(digit)) for digit in digits[::2])
    return f"B{digits}" + str(-sum(map(int, doubled + digits[1::2])) % 10)


# ---- People ------------------------------------------------------------------------------------------------------------------------------

ORDINARY = {"tcli_pk": 1, "forpa_pk": 1, "pag_term_pk": 1, "cli_recargo": 0}
walk_in = ORDINARY | {"cli_pk": 1}


def customer(first_name, surname="", second="", **columns):
    row = add("clientes", "cli_pk", cli_alm=1, cli_nombre=first_name, cli_ape1=surname, cli_ape2=second,
              cli_dir=f"{chance.choice(STREETS)}, {chance.randrange(1, 80)}", cli_cp=chance.randrange(29001, 29018), cli_poblacion="MÁLAGA",
              prov_pk=29, pais_pk=1, **ORDINARY | columns)
    row["cli_telefono"] = f"6000{row['cli_pk']:05}"
    return row


def person():
    names, sex = chance.choice([(WOMEN, "2"), (WOMEN, "2"), (MEN, "1")])
    return customer(chance.choice(names), chance.choice(SURNAMES), chance.choice(SURNAMES), cli_sexo=sex,
                    cli_cif=identity_number(chance.randrange(99000000, 99999999)), tcli_pk=chance.choice([1, 1, 1, 2]))


for login, first_name, surname, second, sex in USERS:
    number = identity_number(chance.randrange(99000000, 99999999))
    user = add("usuarios", "usu_pk", usu_nombre=first_name, usu_ape1=surname, usu_ape2=second, usu_dni=number, usu_login=login,
               car_pk=2, perf_pk=2, pais_pk=1, prov_pk=29)
    add("usa_usuario_almacen", usu_pk=user["usu_pk"], alm_pk=1)
    customer(first_name, surname, second, cli_sexo=sex, cli_cif=number, tcli_pk=3)

companies = [customer(name, cli_cif=tax_number(9900100 + i), forpa_pk=4, pag_term_pk=2 + i % 2, cli_recargo=int("MERCERÍA" in name))
             for i, name in enumerate(COMPANIES)]
people = [person() for _ in range(70)]

suppliers = {}
for i, (model, name, town, postcode, province, term) in enumerate(SUPPLIERS):
    suppliers[model] = add("proveedores", "pro_pk", pro_nombre=name, pro_cif=tax_number(9900200 + i), pro_poblacion=town, pro_cp=postcode,
                           prov_pk=province, pais_pk=1, pro_telefono=f"9510002{i:02}", forpa_pk=4, pag_term_pk=term)
    for field, column in (1, 1), (2, 3), (3, 4), (4, 2):
        add("equivalencias", "equi_pk", pro_pk=suppliers[model]["pro_pk"], equi_campo=str(field), equi_equi=str(column))

# ---- Goods -------------------------------------------------------------------------------------------------------------------------------

season_now = "V" if 2 <= TODAY.month <= 7 else "I"
seasons = {
    "*": "TODO EL AÑO",
    "V": f"PRIMAVERA-VERANO {TODAY.year - (TODAY.month == 1)}",
    "I": f"OTOÑO-INVIERNO {TODAY.year - (TODAY.month < 8)}",
}
season_keys = {season: add("temporada", "tempo_pk", tempo_desc=name)["tempo_pk"] for season, name in seasons.items()}
colours = {name: add("color", "color_pk", color_desc=name, color_codigo=f"{i:03}")["color_pk"] for i, name in enumerate(COLOURS, 1)}


class Article:
    """Its row, its supplier's row and its size rows, whose stocks move together. The last season's articles are on offer."""

    def __init__(self, family, sizes, shades, model, name, price, appeal, season="*"):
        past = season not in ("*", season_now)
        self.price, self.vat, self.surcharge = price, family["famart_iva"], family["famart_recargo"]
        self.discount = chance.choice([30, 40, 50]) if past else 0
        self.appeal = appeal / 5 if past else appeal
        self.supplier = suppliers[model]
        net = rounded(price / (1 + self.vat / 100), 3)
        self.cost = rounded(net / chance.choice([Decimal("2.1"), Decimal("2.3"), Decimal("2.5")]))
        self.row = add("articulos", "art_pk", art_desc=name, art_etiqueta=wrap(name, 15)[0], famart_pk=family["famart_pk"],
                       tempo_pk=season_keys[season], art_precio=net, art_pvp=price, art_dto=self.discount,
                       art_pvp2=rounded(price - price * self.discount / 100, 3), art_preciomedio=self.cost,
                       art_margen=rounded(net * 100 / self.cost - 100), art_stock_actual=0)
        self.key = self.row["art_pk"]
        self.row |= {"art_ref": f"{self.key:05}", "art_codbar": barcode(f"2000000{self.key:05}")}
        self.supply = add("pro_articulo", "proa_pk", art_pk=self.key, pro_pk=self.supplier["pro_pk"], proa_precio=self.cost, proa_stock=0,
                          proa_ref=f"{model}-{1000 + self.key * 7}")
        self.sizes = [add("tallas", "talla_pk", talla_alm=1, art_pk=self.key, tipta_pk=size, color_pk=shade, talla_stock=0)
                      for shade in shades for size in sizes]

    def move(self, size, quantity):
        size["talla_stock"] += quantity
        self.supply["proa_stock"] += quantity
        self.row["art_stock_actual"] += quantity


def family(name, vat, surcharge, sizes, on_touch_screen):
    row = add("fam_articulo", "famart_pk", famart_desc=name, famart_iva=Decimal(vat), famart_recargo=Decimal(surcharge),
              famart_visible=on_touch_screen)
    return row, [add("tipo_talla", "tipta_pk", famart_pk=row["famart_pk"], tipta_desc=size)["tipta_pk"] for size in sizes.split()]


clothes, bar = [], []
for name, size_names, palette, model, kinds in GOODS:
    row, sizes = family(name, "21", "5.2", size_names, 0)
    for season, what, cheapest, variants in kinds:
        for place, variant in enumerate(variants.split(", ")):
            shades = [colours[colour] for colour in chance.sample(palette.split(), chance.choice([2, 2, 3]))]
            price = PRICES[PRICES.index(Decimal(cheapest)) + place // 2]
            appeal = chance.lognormvariate(0, 0.7) / float(price) ** 0.5
            clothes.append(Article(row, sizes, shades, model, f"{what} {variant}", price, appeal, season))
for name, offer in BAR:
    row, sizes = family(name, "10", "1.4", "U", 1)
    for place, item in enumerate(offer.split(", "), 1):
        what, price = item.rsplit(" ", 1)
        bar.append(Article(row, sizes, [1], "B", what, Decimal(price), 1 / place))

named = {article.row["art_desc"]: article.key for article in clothes + bar}
for one, other in RELATED:
    add("relacion_articulos", "relart_pk", art_pk1=named[one], art_pk2=named[other])
for article in clothes:
    if article.price < 6:
        add("cod_barras", "cod_pk", art_pk=article.key, cod_barra=barcode(f"2100000{article.key:05}"), cod_cantidad=3,
            cod_precio=max(price for price in PRICES if price < 3 * article.price), cod_desc=f"{article.row['art_desc']}, PACK DE 3")
for name, goods, factor in ("TERRAZA", bar, "1.1"), ("MAYORISTA", clothes, "0.8"):
    price_list = add("tipo_tarifa", "titar_pk", titar_desc=name)
    for article in goods:
        add("tarifas", "tari_pk", titar_pk=price_list["titar_pk"], art_pk=article.key, tari_pvp=rounded(article.price * Decimal(factor), 1))

# ---- Buying ------------------------------------------------------------------------------------------------------------------------------

def due_dates(amount, term, day, **document):
    """In whole cents: the last one takes what is left over."""
    parts = [rounded(amount * percent / 100) for _, percent in TERMS[term]]
    parts[-1] += amount - sum(parts)
    return [add("vf_vencimiento", "vf_pk", vf_fecha=day + timedelta(days), vf_importe=part, vf_pagado=0, vfe_pk=1, **document)
            for (days, _), part in zip(TERMS[term], parts)]


def pay(due, day):
    due |= {"vf_pagado": due["vf_importe"], "vfe_pk": 2, "vf_fecha_ingreso": day}


class Order:
    """What is wanted of one supplier: article, size row and quantity. States: 1 not sent, 2 sent, 3 received, 4 received in part."""

    def __init__(self, day, wanted, state=2):
        self.wanted, self.supplier = wanted, wanted[0][0].supplier
        amount = sum(article.cost * quantity for article, _, quantity in wanted)
        self.head = add("pedidos_cab", "pecab_pk", pecab_alm=1, pro_pk=self.supplier["pro_pk"], emp_pk=1, estped_pk=state,
                        pedet_fechasal=day, pecab_referencia="", pecab_importe=amount)
        self.lines = [add("pedidos_det", "pedet_pk", pecab_pk=self.head["pecab_pk"], pecab_alm=1, estped_pk=state,
                          proa_pk=article.supply["proa_pk"], talla_pk=size["talla_pk"], talla_alm=1,
                          pedet_cant=quantity, pedet_cant_real=0, pedet_precio=article.cost)
                      for article, size, quantity in wanted]

    def receive(self, day, short=False):
        """With the delivery comes the supplier's invoice. A short one lacks a piece here and there."""
        net = gross = Decimal(0)
        for (article, size, quantity), line in zip(self.wanted, self.lines):
            came = quantity - (short and chance.random() < 0.2)
            article.move(size, came)
            line |= {"pedet_cant_real": came, "pedet_fechaent": day, "pedet_iva": article.vat, "estped_pk": 3 if came == quantity else 4}
            net += article.cost * came
            gross += article.cost * came * (1 + article.vat / 100)
        number, gross = self.head["pecab_pk"], rounded(gross)
        invoice = add("frp_factura_proveedor", "frp_pk", pro_pk=self.supplier["pro_pk"], forpa_pk=4,
                      pag_term_pk=self.supplier["pag_term_pk"], frp_numero=f"{day.year}/{300 + 3 * number}", frp_fecha=day,
                      frp_importe=gross)
        self.head |= {"estped_pk": max(line["estped_pk"] for line in self.lines), "pedet_fechasal": day, "pedet_fechaeen": day,
                      "pecab_referencia": f"ALB-{4000 + 13 * number}", "pecab_importe": net, "pecab_importe_total": gross,
                      "frp_pk": invoice["frp_pk"]}
        for due in due_dates(gross, invoice["pag_term_pk"], day, frp_pk=invoice["frp_pk"]):
            if due["vf_fecha"] < TODAY:
                pay(due, due["vf_fecha"])


deliveries = []                                 # day and order


def by_supplier(wanted):
    orders = defaultdict(list)
    for article, size, quantity in wanted:
        orders[article.supplier["pro_pk"]].append((article, size, quantity))
    return orders.values()


def order_what_is_missing(day, state=2):
    coming = [size for _, order in deliveries for _, size, _ in order.wanted]
    wanted = [(article, size, 2) for article in clothes if not article.discount for size in article.sizes if size["talla_stock"] == 0]
    wanted += [(article, article.sizes[0], 240) for article in bar if article.row["art_stock_actual"] < 250]
    for goods in by_supplier([want for want in wanted if want[1] not in coming]):
        deliveries.append((day + timedelta(1 if goods[0][0] in bar else chance.randrange(5, 10)), Order(day, goods, state)))


# ---- Selling -----------------------------------------------------------------------------------------------------------------------------

class Line:
    """What the counter works out for a line: prices include VAT, the surcharge of some customers comes on top."""

    def __init__(self, article, size, quantity, buyer=walk_in, returned=None):
        self.article, self.size, self.quantity, self.state = article, size, quantity, 1 if returned else 0
        self.discount = returned.discount if returned else max(article.discount, CUSTOMER_TYPES[buyer["tcli_pk"]][1])
        self.rate = article.surcharge if buyer["cli_recargo"] else 0
        sign = 1 if quantity > 0 else -1
        price = article.price - article.price * self.discount / 100
        self.net = rounded(price / (1 + article.vat / 100), 3) * sign
        self.amount = rounded(price * sign + self.net * self.rate / 100, 3) * abs(quantity)


def in_cents(lines):
    """Each line with its base and its surcharge, in whole cents that add up to those of the sale."""
    cents, taxed = {}, Decimal(0)
    for line in sorted(lines, key=lambda line: (line.article.vat, line.rate)):
        cents[id(line)] = rounded(taxed + line.amount) - rounded(taxed)
        taxed += line.amount
    above = defaultdict(Decimal)                # of the same rate
    for line in lines:
        rate = line.article.vat, line.rate
        before = rounded(above[rate] / (1 + sum(rate) / 100))
        above[rate] += cents[id(line)]
        after = rounded(above[rate] / (1 + sum(rate) / 100))
        yield line, after - before, rounded(after * line.rate / 100) - rounded(before * line.rate / 100)


class Register:
    """A session of a register, from opening to closing. `cash` and `card` are what it should hold."""

    def __init__(self, number, day, at, user):
        self.day, self.user, self.cash, self.card = day, user, Decimal(150), Decimal(0)
        self.row = add("cajas_cab", "cajac_pk", cajac_alm=1, caja_pk=number, usu_pk=user, cajac_fecha=day, cajac_horaa=at,
                       cajac_cambio=self.cash)
        self.enter(at, 1, self.cash)

    def enter(self, at, kind, amount, **sale):
        add("caja_det", "cajad_pk", cajac_pk=self.row["cajac_pk"], cajac_alm=1, tipooc_pk=kind, cajad_importe=amount, cajad_fecha=self.day,
            cajad_hora=at, **sale)

    def book(self, at, kind, amount, buyer=walk_in, cash=Decimal(0), card=Decimal(0), **columns):
        """1 sale, 2 on account or money received, 3 return, 4 reserved, 5 expense."""
        sale = add("ventas_cab", "ven_pk", venca_alm=1, usu_pk=self.user, emp_pk=1, cli_pk=buyer["cli_pk"], cli_alm=1, tipov_pk=kind,
                   venca_fecha=self.day, venca_hora=at, venca_dto_lineas=1, venca_importe=amount, venca_efectivo=cash, venca_tarjeta=card,
                   banco_pk=1 if card else None, **columns)
        self.enter(at, kind + 2, amount, ven_pk=sale["ven_pk"], venca_alm=1)
        self.cash += cash
        self.card += card
        return sale

    def sell(self, at, kind, lines, buyer=walk_in, by_card=False, cash=None, voucher=Decimal(0), **columns):
        """Paid in cash or by card, unless an amount of cash is given. What a return is worth leaves no trace in the payments."""
        total = rounded(sum(line.amount for line in lines))
        _, bases, surcharges = zip(*in_cents(lines))
        base, surcharge = sum(bases), sum(surcharges)
        if cash is None:
            cash = Decimal(0) if by_card else max(total - voucher, Decimal(0))
        sale = self.book(at, kind, total, buyer, cash, total - voucher if by_card else Decimal(0), venca_obs="", venca_valein=voucher,
                         venca_base=base, venca_impiva=total - base - surcharge, venca_imprec=surcharge,
                         forpa_pk=2 if by_card else buyer["forpa_pk"], pag_term_pk=buyer["pag_term_pk"], **columns)
        for line in lines:
            add("ventas_det", "vendet_pk", ven_pk=sale["ven_pk"], venca_alm=1, art_pk=line.article.key, talla_pk=line.size["talla_pk"],
                talla_alm=1, tdet_pk=line.state, vendet_cant=line.quantity, vendet_importe=line.amount, vendet_dto=line.discount,
                vendet_unidad=line.net, vendet_imp_unit=line.article.price, vendet_iva=line.article.vat, vendet_requiv=line.rate)
            line.article.move(line.size, -line.quantity)
        return sale

    def close(self, at):
        difference = chance.choice([Decimal(0)] * 9 + [Decimal("-0.5"), Decimal("0.2"), Decimal(-5)])
        self.row |= {"cajac_horac": at, "usu_usu_pk": self.user, "cajac_remanente": self.cash + difference, "cajac_tarjeta": self.card,
                     "cajac_descuadre": difference, "cajac_queda_en_caja": 0}
        self.enter(at, 2, difference)


invoice_numbers = count(1)
owed = []                                       # due date, document and buyer


def document(sale, lines, buyer, numbered):
    """An invoice, or a delivery note, which has no number. What isn't paid yet gets its due dates."""
    paid = sale["venca_efectivo"] + sale["venca_tarjeta"] + sale["venca_valein"]
    left = sale["venca_importe"] - paid
    head = add("fra_cab", "fracab_pk", fracab_alm=1, fracab_num=f"F{next(invoice_numbers)}" if numbered else "", fracab_tipo=1 + numbered,
               fracab_fecha=sale["venca_fecha"], fracab_bruto=sale["venca_base"], fracab_importe=sale["venca_importe"],
               fracab_entregado=paid, estfra_pk=3 if not left else 2 if paid else 1,
               pag_term_pk=sale["pag_term_pk"], forpa_pk=sale["forpa_pk"])
    key = {"fracab_pk": head["fracab_pk"], "fracab_alm": 1}
    sale |= key
    for line, base, surcharge in in_cents(lines):
        add("fra_det", "fradet_pk", **key, art_pk=line.article.key, fradet_cantidad=line.quantity,
            fradet_unidad=rounded(base / line.quantity, 3), fradet_dto=line.discount, fradet_importe=base, fradet_iva=line.article.vat,
            fradet_requiv=line.rate, fradet_impiva=line.amount - base - surcharge, fradet_imprec=surcharge,
            ven_pk=sale["ven_pk"] if left else None, venca_alm=1 if left else None)
    if left:
        owed.extend((due, head, buyer) for due in due_dates(left, sale["pag_term_pk"], sale["venca_fecha"], **key))


# ---- Six weeks ---------------------------------------------------------------------------------------------------------------------------

vouchers = []                                   # returns that issued one
returnable = []                                 # lines sold lately


def moment():
    """Between ten and two, or between five and half past eight."""
    minute = chance.choice([chance.randrange(600, 840), chance.randrange(1020, 1230)])
    return time(minute // 60, minute % 60, chance.randrange(60))


def basket(goods, pieces, buyer=walk_in):
    lines = []
    for article in dict.fromkeys(chance.choices(goods, [article.appeal for article in goods], k=pieces)):
        if sizes := [size for size in article.sizes if size["talla_stock"] > 0]:
            size = chance.choice(sizes)
            quantity = chance.choice([1, 1, 2, 3]) if article.price < 6 else 1
            lines.append(Line(article, size, min(quantity, size["talla_stock"]), buyer))
    return lines


def bring_back(register, at):
    """For money, or for a voucher."""
    bought = returnable.pop(chance.randrange(len(returnable)))
    back = Line(bought.article, bought.size, -1, returned=bought)
    worth = -rounded(back.amount)
    if chance.random() < 0.5:
        vouchers.append(register.sell(at, 3, [back], venca_valeout=worth))
    else:
        register.sell(at, 3, [back])
        register.cash -= worth


def serve(register, at):
    luck = chance.random()
    if luck < 0.03 and returnable:
        return bring_back(register, at)
    buyer = chance.choice(companies) if luck > 0.98 else chance.choice(people) if luck > 0.75 else walk_in
    lines = basket(clothes, 8 if buyer in companies else chance.choice([1, 1, 1, 2, 2, 3]), buyer)
    total = sum(line.amount for line in lines)
    recent = register.day > TODAY - timedelta(10)
    if not lines:
        return
    if buyer in companies:                      # on account; the delivery note becomes an invoice after some days
        document(register.sell(at, 2, lines, buyer, cash=Decimal(0)), lines, buyer, numbered=not recent)
    elif buyer is not walk_in and recent and total > 60 and chance.random() < 0.8:      # reserved, with something paid
        document(register.sell(at, 4, lines, buyer, cash=Decimal(20)), lines, buyer, numbered=False)
    elif vouchers and vouchers[0]["venca_valeout"] <= total and chance.random() < 0.05:
        issued = vouchers.pop(0)
        register.sell(at, 1, lines, buyer, by_card=chance.random() < 0.5, voucher=issued["venca_valeout"])
        issued["venca_valeout"] *= -1           # redeemed
    else:
        sale = register.sell(at, 1, lines, buyer, by_card=chance.random() < 0.6)
        returnable.extend(lines)
        if buyer is not walk_in and chance.random() < 0.1:
            document(sale, lines, buyer, numbered=True)


def collect(register, at):
    """Companies pay on the day it is due, or on the next one the shop is open."""
    for entry in [entry for entry in owed if entry[0]["vf_fecha"] <= register.day and entry[2] in companies]:
        owed.remove(entry)
        due, head, buyer = entry
        amount = min(rounded(due["vf_importe"]), head["fracab_importe"] - head["fracab_entregado"])
        pay(due, register.day)
        head["fracab_entregado"] += amount
        head["estfra_pk"] = 3 if head["fracab_entregado"] == head["fracab_importe"] else 2
        register.book(at, 2, 0, buyer, cash=amount, venca_obs=f"COBRO FACTURA {head['fracab_num']}",
                      fracab_pk=head["fracab_pk"], fracab_alm=1)


def open_shop(day):
    one, other = chance.sample([1, 2, 3], 2)    # of the three who work here
    shop, corner = Register(1, day, time(9, 50), one), Register(2, day, time(9, 55), other)
    collect(shop, time(9, 58))
    customers = CUSTOMERS_A_DAY[day.weekday()] + chance.randrange(-3, 4)
    for at, register in sorted([(moment(), 1) for _ in range(customers)] + [(moment(), 2) for _ in range(2 * customers)]):
        if register == 1:
            serve(shop, at)
        elif lines := basket(bar, chance.choice([1, 2, 2, 3])):
            corner.sell(at, 1, lines)
    if chance.random() < 0.3:
        spent = -Decimal(chance.randrange(50, 400)) / 10
        shop.book(time(20, 31), 5, spent, cash=spent, venca_base=spent, venca_obs=chance.choice(EXPENSES))
    corner.close(time(20, 36))
    shop.close(time(20, 40))


first_stock = [(article, size, chance.choice([1, 2, 2, 3])) for article in clothes for size in article.sizes]
first_stock += [(article, article.sizes[0], 300) for article in bar]
for goods in by_supplier(first_stock):
    Order(OPENING - timedelta(30), goods).receive(OPENING - timedelta(chance.randrange(3, 9)))
for day in (OPENING + timedelta(n) for n in range(6 * 7)):
    for delivery in [delivery for delivery in deliveries if delivery[0] <= day]:
        deliveries.remove(delivery)
        delivery[1].receive(day, short=chance.random() < 0.25)
    if day.weekday() == 0:
        order_what_is_missing(day)
    if day.weekday() < 6:
        open_shop(day)
order_what_is_missing(TODAY - timedelta(1), state=1)

# ---- Out ---------------------------------------------------------------------------------------------------------------------------------

print(f"""
UPDATE empresa SET emp_desc = 'ALMENDRO MODA Y CAFÉ, S.L.', emp_cif = '{SETTINGS[137]}', dp_pk = 1, emp_fact_num = {next(invoice_numbers)};
INSERT INTO dp_dirpostal (dp_pk, pais_pk, prov_pk, cp_pk, dp_poblacion, dp_calle, dp_numero, dp_telefono) VALUES
    (1, 1, 29, 29005, 'MÁLAGA', 'CALLE NUEVA', '12', '{SETTINGS[135]}');
INSERT INTO cp (cp_pk, cp_municipio, prov_pk) SELECT seq, 'MÁLAGA', 29 FROM seq_29001_to_29018;
UPDATE cajas SET caja_desc = 'TIENDA';
INSERT INTO cajas (caja_pk, caja_desc, caja_alm) VALUES (2, 'BAR', 1);
INSERT INTO salon (salon_pk, x, y) VALUES       -- three places at the bar, five tables
    (-1, 900, 150), (-2, 1230, 150), (-3, 1560, 150), (1, 300, 900), (2, 1250, 900), (3, 2200, 900), (4, 800, 1700), (5, 1750, 1700);
UPDATE usuarios SET usu_nombre = 'CARMEN', usu_ape1 = 'ALMENDRO', usu_ape2 = 'RUIZ';
UPDATE fam_articulo SET famart_visible = 0;     -- the touch screen is the bar's""")
for number, (name, percent) in CUSTOMER_TYPES.items():
    print(f"REPLACE INTO tipo_cliente (tcli_pk, tcli_desc, tcli_dto) VALUES ({number}, '{name}', {percent});")
for number, value in SETTINGS.items():
    print(f"UPDATE descriptores SET desc_codigo = {sql(value)} WHERE desc_pk = {number};")
print_rows()
print("UPDATE usuarios SET usu_clave = @clave;         -- the assistants log in with the manager's password")
