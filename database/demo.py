#!/usr/bin/env python3
"""Prints the rows of the demo shop: clothes and shoes, with a small bar in the corner, open for six weeks up to yesterday.

What the shop has lies in the tables below; what happened in it is played day by day: deliveries come in, customers buy, pay and
bring back, registers open and close. So stocks, totals and books agree. The same day always gives the same shop.
"""
import random
from collections import defaultdict
from datetime import date, time, timedelta
from decimal import ROUND_HALF_UP, Decimal
from itertools import count

TODAY = date.today()
OPENING = TODAY - timedelta(weeks=6)
chance = random.Random(1)

# ---- What the shop has ---------------------------------------------------------------------------------------------------------------------

SETTINGS = {
    25: "1",                                    # several languages
    28: "1", 34: "1", 56: "1", 69: "1",         # several suppliers and barcodes, related articles, price lists
    32: "1", 35: "1",                           # sizes and colours, seasons
    133: "Almendro Moda y Café", 134: "Calle Nueva, 12", 135: "951000012", 137: "B99000010", 138: "29005 Málaga",
}

USERS = [  # login, first name, surnames, sex
    ("lucia", "LUCÍA", "MORENO", "GIL", "2"),
    ("daniel", "DANIEL", "CANO", "VEGA", "1"),
]

SUPPLIERS = [  # model numbers begin with, name, town, postcode, province, payment term
    ("ALB", "CONFECCIONES ALBORÁN, S.L.", "ANTEQUERA", 29200, 29, 2),
    ("RS", "TEJIDOS RÍO SECO, S.A.", "SABADELL", 8201, 8, 3),
    ("PN", "PUNTO NORTE, S.L.", "IGUALADA", 8700, 8, 3),
    ("ZP", "ZAPATERÍA DE LA PALMA, S.L.", "ELCHE", 3201, 3, 3),
    ("MC", "MARROQUINERÍA CASTILLO, S.L.", "UBRIQUE", 11600, 11, 2),
    ("B", "DISTRIBUCIONES LA ALACENA, S.L.", "MÁLAGA", 29006, 29, 1),
]

COLOURS = "BLANCO NEGRO GRIS MARINO AZUL CELESTE ROJO GRANATE ROSA VERDE CAQUI BEIGE CAMEL MARRÓN MOSTAZA VAQUERO".split()

PRICES = [Decimal(price) for price in "3.95 4.95 5.95 7.95 9.95 12.95 14.95 16.95 19.95 22.95 25.95 29.95 35.95 39.95 45.95 49.95 59.95 69.95 79.95 "
                                      "89.95 99.95".split()]

# A family has sizes, colours and a supplier. Its articles: season (V summer, I winter, * always), what it is, the cheapest price, and kinds.
GOODS = [
    ("CAMISETAS Y POLOS", "S M L XL", "BLANCO NEGRO GRIS MARINO ROJO VERDE MOSTAZA", "ALB", [
        ("*", "CAMISETA", "9.95", "BÁSICA MUJER, BÁSICA HOMBRE, CUELLO PICO MUJER, CUELLO PICO HOMBRE, MANGA LARGA MUJER, MANGA LARGA HOMBRE"),
        ("*", "CAMISETA", "14.95", "RAYAS MARINERAS MUJER, ALGODÓN ORGÁNICO MUJER, ALGODÓN ORGÁNICO HOMBRE, BOLSILLO HOMBRE, ESTAMPADA MUJER"),
        ("V", "TOP", "9.95", "TIRANTES MUJER, CANALÉ MUJER, HALTER MUJER, LINO MUJER"),
        ("V", "POLO", "22.95", "PIQUÉ HOMBRE, PIQUÉ MUJER, BICOLOR HOMBRE, PUNTO FINO HOMBRE"),
    ]),
    ("CAMISAS Y BLUSAS", "S M L XL", "BLANCO CELESTE MARINO ROSA BEIGE", "ALB", [
        ("*", "CAMISA", "29.95", "OXFORD HOMBRE, POPELÍN HOMBRE, POPELÍN MUJER, VAQUERA HOMBRE, VAQUERA MUJER, RAYAS HOMBRE"),
        ("I", "CAMISA", "35.95", "FRANELA CUADROS HOMBRE, FRANELA CUADROS MUJER, PANA HOMBRE"),
        ("V", "CAMISA", "35.95", "LINO HOMBRE, LINO MUJER, CUELLO MAO HOMBRE, MANGA CORTA HOMBRE"),
        ("*", "BLUSA", "25.95", "LAZADA, VOLANTES, SATINADA, PLUMETI, ESTAMPADO FLORES"),
    ]),
    ("PUNTO Y SUDADERAS", "S M L XL", "NEGRO GRIS MARINO GRANATE BEIGE CAMEL VERDE", "PN", [
        ("I", "JERSEY", "29.95", "CUELLO ALTO MUJER, CUELLO ALTO HOMBRE, CUELLO PICO HOMBRE, OCHOS MUJER, OCHOS HOMBRE, LANA MERINO HOMBRE, LANA MERINO MUJER"),
        ("*", "SUDADERA", "25.95", "CAPUCHA MUJER, CAPUCHA HOMBRE, BÁSICA MUJER, BÁSICA HOMBRE, CREMALLERA HOMBRE"),
        ("*", "CHAQUETA", "29.95", "PUNTO BOTONES MUJER, PUNTO LARGA MUJER, PUNTO CREMALLERA HOMBRE"),
        ("V", "JERSEY", "25.95", "ALGODÓN CALADO MUJER, ALGODÓN FINO HOMBRE, RAYAS MUJER"),
    ]),
    ("PANTALONES Y VAQUEROS", "38 40 42 44 46", "VAQUERO NEGRO MARINO BEIGE CAQUI", "RS", [
        ("*", "VAQUERO", "35.95", "RECTO MUJER, PITILLO MUJER, CAMPANA MUJER, RECTO HOMBRE, AJUSTADO HOMBRE, ANCHO MUJER"),
        ("*", "PANTALÓN", "29.95", "CHINO HOMBRE, CHINO MUJER, VESTIR HOMBRE, VESTIR MUJER, CARGO HOMBRE"),
        ("I", "PANTALÓN", "35.95", "PANA HOMBRE, PANA MUJER, PAÑO MUJER"),
        ("V", "PANTALÓN", "29.95", "LINO HOMBRE, LINO MUJER, CULOTTE MUJER"),
        ("V", "BERMUDA", "25.95", "CHINA HOMBRE, VAQUERA HOMBRE, LINO HOMBRE"),
    ]),
    ("VESTIDOS Y FALDAS", "36 38 40 42 44", "NEGRO ROJO MARINO VERDE ROSA", "RS", [
        ("V", "VESTIDO", "35.95", "CAMISERO, LINO, LARGO FLORES, TIRANTES, CRUZADO, IBICENCO"),
        ("I", "VESTIDO", "39.95", "PUNTO, PANA, TERCIOPELO, MANGA LARGA FLORES, CUELLO BEBÉ"),
        ("*", "FALDA", "25.95", "VAQUERA, PLISADA, TUBO, CRUZADA, MIDI SATINADA"),
        ("*", "MONO", "45.95", "LARGO, CAMISERO, VAQUERO"),
    ]),
    ("ABRIGOS Y CHAQUETAS", "S M L XL", "NEGRO MARINO CAMEL GRIS CAQUI", "RS", [
        ("I", "ABRIGO", "79.95", "PAÑO LARGO MUJER, PAÑO CORTO MUJER, PAÑO HOMBRE, CAPUCHA MUJER, TRES CUARTOS HOMBRE"),
        ("I", "PLUMAS", "59.95", "LIGERO MUJER, LIGERO HOMBRE, LARGO MUJER, CAPUCHA HOMBRE"),
        ("*", "CAZADORA", "49.95", "VAQUERA MUJER, VAQUERA HOMBRE, BÓMBER HOMBRE, ANTELINA MUJER"),
        ("*", "AMERICANA", "59.95", "ENTALLADA MUJER, PUNTO HOMBRE, CUADROS MUJER, LANA FRÍA HOMBRE"),
        ("*", "GABARDINA", "69.95", "CLÁSICA MUJER, CLÁSICA HOMBRE"),
    ]),
    ("NIÑOS", "4 6 8 10 12", "BLANCO MARINO ROJO ROSA VERDE GRIS", "ALB", [
        ("*", "CAMISETA NIÑOS", "7.95", "BÁSICA, DINOSAURIO, RAYAS, ESTRELLAS, MANGA LARGA"),
        ("*", "SUDADERA NIÑOS", "16.95", "CAPUCHA, COHETE, BÁSICA"),
        ("*", "PANTALÓN NIÑOS", "16.95", "VAQUERO, CHÁNDAL, CHINO"),
        ("V", "VESTIDO NIÑA", "19.95", "FLORES, CUADRO VICHY, VOLANTES"),
        ("I", "ABRIGO NIÑOS", "39.95", "TRENCA, PLUMAS, CHUBASQUERO FORRADO"),
    ]),
    ("ZAPATOS DE MUJER", "36 37 38 39 40", "NEGRO MARRÓN BEIGE ROJO CAMEL", "ZP", [
        ("I", "BOTÍN", "49.95", "TACÓN ANCHO, COWBOY, CHELSEA, CORDONES"),
        ("I", "BOTA", "69.95", "ALTA PIEL, MOSQUETERA, PLANA"),
        ("*", "ZAPATO", "39.95", "SALÓN, BAILARINA, MOCASÍN MUJER, MERCEDITA"),
        ("*", "DEPORTIVA MUJER", "35.95", "BLANCA, PLATAFORMA, RETRO"),
        ("V", "SANDALIA", "29.95", "CUÑA, PLANA, TIRAS, ESPARTO"),
        ("V", "ALPARGATA", "19.95", "BÁSICA MUJER, CUÑA, CINTAS"),
    ]),
    ("ZAPATOS DE HOMBRE", "40 41 42 43 44 45", "NEGRO MARRÓN MARINO CAMEL", "ZP", [
        ("*", "ZAPATO", "49.95", "BLUCHER, OXFORD, MOCASÍN HOMBRE, NÁUTICO"),
        ("I", "BOTA HOMBRE", "59.95", "CHELSEA, MONTAÑA, SAFARI"),
        ("*", "DEPORTIVA HOMBRE", "39.95", "CLÁSICA, RETRO, CORRER"),
        ("V", "SANDALIA HOMBRE", "29.95", "PIEL, CRUZADA"),
    ]),
    ("CALCETINES Y ROPA INTERIOR", "S M L", "BLANCO NEGRO GRIS MARINO", "PN", [
        ("*", "CALCETÍN", "3.95", "ALGODÓN HOMBRE, ALGODÓN MUJER, INVISIBLE, DEPORTE, FANTASÍA"),
        ("*", "MEDIAS", "4.95", "TUPIDAS, TRANSPARENTES, RED"),
        ("*", "BÓXER", "7.95", "ALGODÓN, ESTAMPADO"),
        ("I", "PIJAMA", "25.95", "FRANELA MUJER, FRANELA HOMBRE, POLAR MUJER"),
    ]),
    ("BOLSOS Y COMPLEMENTOS", "U", "NEGRO MARRÓN CAMEL ROJO GRANATE", "MC", [
        ("*", "BOLSO", "35.95", "BANDOLERA, SHOPPER, MOCHILA, DE MANO, CUBO"),
        ("*", "CINTURÓN", "14.95", "PIEL HOMBRE, PIEL MUJER, TRENZADO"),
        ("*", "CARTERA", "19.95", "PIEL HOMBRE, PIEL MUJER, TARJETERO"),
        ("I", "BUFANDA", "14.95", "LANA, CUADROS, PUNTO GRUESO"),
        ("I", "GUANTES", "12.95", "PIEL, LANA"),
        ("I", "GORRO", "9.95", "PUNTO, POMPÓN"),
        ("V", "SOMBRERO", "16.95", "PAJA, PANAMÁ"),
        ("V", "PAÑUELO", "9.95", "SEDA, ESTAMPADO, ALGODÓN"),
    ]),
]

# What is asked for most stands first.
BAR = [
    ("CAFÉS E INFUSIONES", "CAFÉ CON LECHE 1.50, CAFÉ SOLO 1.20, CAFÉ CORTADO 1.30, CAFÉ DESCAFEINADO 1.50, TÉ VERDE 1.40, CAPUCHINO 1.90, "
                           "MANZANILLA 1.30, CACAO CON LECHE 1.70, TÉ ROJO 1.40, POLEO MENTA 1.30"),
    ("BEBIDAS FRÍAS", "AGUA 1.20, CERVEZA 1.80, ZUMO DE NARANJA 2.60, REFRESCO DE COLA 1.90, COPA DE VINO 2.50, REFRESCO DE NARANJA 1.90, "
                      "CERVEZA SIN ALCOHOL 1.80, TÓNICA 2.00, AGUA CON GAS 1.50"),
    ("DESAYUNOS Y MERIENDAS", "TOSTADA CON TOMATE 1.90, CRUASÁN 1.50, PITUFO MIXTO 2.60, TOSTADA CON MANTEQUILLA 1.60, PITUFO DE JAMÓN 2.90, "
                              "NAPOLITANA 1.70, TARTA DE QUESO 3.50, BIZCOCHO DE LIMÓN 2.40, MAGDALENA 1.00"),
]

# Bought together: shown beside each other.
RELATED = [("CAFÉ CON LECHE", "CRUASÁN"), ("CAFÉ CON LECHE", "TOSTADA CON TOMATE"), ("ZUMO DE NARANJA", "PITUFO MIXTO"), ("TÉ VERDE", "TARTA DE QUESO"),
           ("VAQUERO RECTO HOMBRE", "CINTURÓN PIEL HOMBRE"), ("VAQUERO RECTO MUJER", "CINTURÓN PIEL MUJER")]

COMPANIES = ["HOTEL MIRADOR DEL PUERTO, S.L.", "ACADEMIA SOLARES, S.L.", "CLÍNICA DENTAL ALAMEDA, S.L.", "MERCERÍA EL DEDAL, S.L."]
WOMEN = "MARÍA CARMEN ANA LAURA ISABEL CRISTINA MARTA PAULA ELENA ROCÍO SILVIA PATRICIA ROSA BEATRIZ INMACULADA NURIA ALBA TERESA".split()
MEN = "ANTONIO JOSÉ MANUEL FRANCISCO JAVIER CARLOS MIGUEL RAFAEL PEDRO ÁNGEL ALEJANDRO SERGIO PABLO FERNANDO JORGE LUIS".split()
SURNAMES = ("GARCÍA LÓPEZ MARTÍN SÁNCHEZ PÉREZ GONZÁLEZ RUIZ JIMÉNEZ MORENO MUÑOZ ROMERO TORRES NAVARRO DOMÍNGUEZ RAMOS GIL SERRANO MOLINA "
            "ORTEGA DELGADO CASTRO ORTIZ MARÍN IGLESIAS MEDINA CORTÉS GUERRERO LOZANO CANO PRIETO CALVO GALLEGO VIDAL LEÓN HERRERA").split()
STREETS = "CALLE LARIOS, CALLE COMPAÑÍA, ALAMEDA PRINCIPAL, CALLE CARRETERÍA, AVENIDA DE ANDALUCÍA, CALLE VICTORIA, PASEO DE REDING, CALLE ÁLAMOS".split(", ")
EXPENSES = ["MATERIAL DE LIMPIEZA", "BOLSAS Y PAPEL", "PRENSA", "CORREOS", "ARREGLOS DE COSTURA"]

# ---- Rows ----------------------------------------------------------------------------------------------------------------------------------

rows = defaultdict(list)                        # by table; what is changed later is changed here
keys = defaultdict(lambda: count(1))            # the next key of a table; those below come with every shop
keys |= {table: count(first) for table, first in {
    "fam_articulo": 10, "color": 2, "clientes": 2, "proveedores": 2, "equivalencias": 5, "usuarios": 2, "cajas": 2}.items()}


def add(table, key=None, **columns):
    row = ({key: next(keys[table])} if key else {}) | columns
    rows[table].append(row)
    return row


def sql(value):
    return "NULL" if value is None else str(value) if isinstance(value, (int, Decimal)) else "'" + str(value).replace("'", "''") + "'"


def print_rows():
    for table, all_rows in rows.items():
        columns = list(dict.fromkeys(column for row in all_rows for column in row))
        print(f"INSERT INTO {table} ({', '.join(columns)}) VALUES")
        print(",\n".join("(" + ", ".join(sql(row[c]) if c in row else "DEFAULT" for c in columns) + ")" for row in all_rows) + ";")


def rounded(amount, places=2):
    """Halves go away from zero, as everywhere in the program."""
    return Decimal(amount).quantize(Decimal(1).scaleb(-places), ROUND_HALF_UP)


def barcode(digits):
    return digits + str(-sum(int(d) * (3 if i % 2 else 1) for i, d in enumerate(digits)) % 10)


def identity_number(number):
    return f"{number:08}" + "TRWAGMYFPDXBNJZSQVHLCKE"[number % 23]


def tax_number(number):
    doubled = sum(sum(map(int, str(2 * int(d)))) for d in f"{number:07}"[::2])
    return f"B{number:07}" + str(-(doubled + sum(int(d) for d in f"{number:07}"[1::2])) % 10)


# ---- People --------------------------------------------------------------------------------------------------------------------------------

def customer(nombre, ape1="", ape2="", **columns):
    number = len(rows["clientes"]) + 1
    return add("clientes", "cli_pk", cli_alm=1, cli_nombre=nombre, cli_ape1=ape1, cli_ape2=ape2, cli_telefono=f"6000{number:05}", pais_pk=1, prov_pk=29,
               cli_dir=f"{chance.choice(STREETS)}, {chance.randrange(1, 80)}", cli_cp=chance.randrange(29001, 29018), cli_poblacion="MÁLAGA",
               **{"tcli_pk": 1, "forpa_pk": 1, "pag_term_pk": 1} | columns)


def person(names, sex):
    first, last = chance.choice(SURNAMES), chance.choice(SURNAMES)
    return customer(chance.choice(names), first, last, cli_sexo=sex, cli_cif=identity_number(99000000 + chance.randrange(999999)),
                    tcli_pk=chance.choice([1, 1, 1, REGULAR]))


REGULAR, STAFF = 2, 3                           # types of customer, with their discount
DISCOUNTS = {1: 0, REGULAR: 5, STAFF: 20}
WALK_IN = {"cli_pk": 1, "tcli_pk": 1}

for login, name, ape1, ape2, sex in USERS:
    card = identity_number(99000000 + chance.randrange(999999))
    user = add("usuarios", "usu_pk", usu_nombre=name, usu_ape1=ape1, usu_ape2=ape2, usu_dni=card, usu_login=login, car_pk=2, perf_pk=2, pais_pk=1, prov_pk=29)
    add("usa_usuario_almacen", usu_pk=user["usu_pk"], alm_pk=1)
    customer(name, ape1, ape2, cli_sexo=sex, cli_cif=card, tcli_pk=STAFF)
companies = [customer(name, cli_cif=tax_number(9900100 + i), forpa_pk=4, pag_term_pk=2 + i % 2, cli_recargo=int("MERCERÍA" in name))
             for i, name in enumerate(COMPANIES)]
people = [person(WOMEN, "2") if chance.random() < 0.65 else person(MEN, "1") for _ in range(70)]

suppliers = {}
for i, (model, name, town, postcode, province, term) in enumerate(SUPPLIERS):
    suppliers[model] = row = add("proveedores", "pro_pk", pro_nombre=name, pro_cif=tax_number(9900200 + i), pro_poblacion=town, pro_cp=postcode, prov_pk=province,
                                 pais_pk=1, forpa_pk=4, pag_term_pk=term, pro_telefono=f"9510002{i:02}")
    for field, column in ("1", "1"), ("2", "3"), ("3", "4"), ("4", "2"):
        add("equivalencias", "equi_pk", pro_pk=row["pro_pk"], equi_campo=field, equi_equi=column)

# ---- Goods ---------------------------------------------------------------------------------------------------------------------------------

SUMMER = 2 <= TODAY.month <= 7                  # what the shop window shows
seasons = {season: add("temporada", "tempo_pk", tempo_desc=name)["tempo_pk"] for season, name in {
    "*": "TODO EL AÑO",
    "V": f"PRIMAVERA-VERANO {TODAY.year - (TODAY.month == 1)}",
    "I": f"OTOÑO-INVIERNO {TODAY.year - (TODAY.month < 8)}",
}.items()}
colours = {name: add("color", "color_pk", color_desc=name, color_codigo=f"{i:03}")["color_pk"] for i, name in enumerate(COLOURS, 1)}


class Article:
    """Its row, its supplier's row and its size rows, whose stocks move together."""

    def __init__(self, family, sizes, shades, model, name, price, appeal, season="*"):
        past = season != "*" and (season == "V") != SUMMER
        self.price, self.vat, self.surcharge = price, family["famart_iva"], family["famart_recargo"]
        self.discount = chance.choice([30, 40, 50]) if past else 0
        self.appeal = appeal / 5 if past else appeal
        self.supplier = suppliers[model]
        net = rounded(price / (1 + self.vat / 100), 3)
        self.cost = rounded(net / chance.choice([Decimal("2.1"), Decimal("2.3"), Decimal("2.5")]))
        self.row = add("articulos", "art_pk", art_desc=name, art_etiqueta=name[:15].strip(), famart_pk=family["famart_pk"], tempo_pk=seasons[season],
                       art_precio=net, art_pvp=price, art_dto=self.discount, art_pvp2=rounded(price - price * self.discount / 100, 3),
                       art_preciomedio=self.cost, art_margen=rounded(net * 100 / self.cost - 100), art_stock_actual=0)
        key = self.row["art_pk"]
        self.row |= {"art_ref": f"{key:05}", "art_codbar": barcode(f"2000000{key:05}")}
        self.supply = add("pro_articulo", "proa_pk", art_pk=key, pro_pk=self.supplier["pro_pk"], proa_ref=f"{model}-{1000 + key * 7}",
                          proa_precio=self.cost, proa_stock=0)
        self.sizes = [add("tallas", "talla_pk", talla_alm=1, art_pk=key, tipta_pk=size, color_pk=shade, talla_stock=0) for shade in shades for size in sizes]

    def move(self, size, quantity):
        size["talla_stock"] += quantity
        self.supply["proa_stock"] += quantity
        self.row["art_stock_actual"] += quantity


def family(name, vat, surcharge, sizes, on_touch_screen):
    row = add("fam_articulo", "famart_pk", famart_desc=name, famart_iva=Decimal(vat), famart_recargo=Decimal(surcharge), famart_visible=on_touch_screen)
    return row, [add("tipo_talla", "tipta_pk", famart_pk=row["famart_pk"], tipta_desc=size)["tipta_pk"] for size in sizes.split()]


clothes, bar = [], []
for name, size_names, palette, model, kinds in GOODS:
    row, sizes = family(name, 21, "5.2", size_names, 0)
    for season, what, cheapest, variants in kinds:
        for variant in variants.split(", "):
            shades = [colours[colour] for colour in chance.sample(palette.split(), chance.choice([2, 2, 3]))]
            price = PRICES[PRICES.index(Decimal(cheapest)) + chance.choice([0, 0, 1, 2])]
            clothes.append(Article(row, sizes, shades, model, f"{what} {variant}", price, chance.lognormvariate(0, 0.7) / float(price) ** 0.5, season))
for name, offer in BAR:
    row, sizes = family(name, 10, "1.4", "U", 1)
    for place, item in enumerate(offer.split(", "), 1):
        what, price = item.rsplit(" ", 1)
        bar.append(Article(row, sizes, [1], "B", what, Decimal(price), 1 / place))
named = {article.row["art_desc"]: article.row["art_pk"] for article in clothes + bar}
for one, other in RELATED:
    add("relacion_articulos", "relart_pk", art_pk1=named[one], art_pk2=named[other])

for article in clothes:
    if article.price < 6:
        add("cod_barras", "cod_pk", art_pk=article.row["art_pk"], cod_barra=barcode(f"2100000{article.row['art_pk']:05}"), cod_cantidad=3,
            cod_precio=max(price for price in PRICES if price < 3 * article.price), cod_desc=f"{article.row['art_desc']}, PACK DE 3")

for name, goods, factor in ("TERRAZA", bar, "1.1"), ("MAYORISTA", clothes, "0.8"):
    price_list = add("tipo_tarifa", "titar_pk", titar_desc=name)["titar_pk"]
    for article in goods:
        add("tarifas", "tari_pk", titar_pk=price_list, art_pk=article.row["art_pk"], tari_pvp=rounded(article.price * Decimal(factor), 1))

# ---- Due dates -----------------------------------------------------------------------------------------------------------------------------

TERMS = {1: [(0, 100)], 2: [(30, 100)], 3: [(30, 50), (60, 50)]}        # days, percent


def due_dates(amount, term, day, **document):
    return [add("vf_vencimiento", "vf_pk", vf_fecha=day + timedelta(days), vf_importe=rounded(amount * percent / 100, 3), vf_pagado=0, vfe_pk=1, **document)
            for days, percent in TERMS[term]]


def pay(due, day):
    due |= {"vf_pagado": due["vf_importe"], "vfe_pk": 2, "vf_fecha_ingreso": day}


# ---- Buying --------------------------------------------------------------------------------------------------------------------------------

class Order:
    """A purchase order: 1 not sent, 2 sent, 3 received, 4 received in part, 5 withdrawn."""

    def __init__(self, day, wanted, state=2):
        self.wanted, self.supplier = wanted, wanted[0][0].supplier
        self.head = add("pedidos_cab", "pecab_pk", pecab_alm=1, pro_pk=self.supplier["pro_pk"], emp_pk=1, estped_pk=state, pedet_fechasal=day,
                        pecab_referencia="")
        self.lines = [add("pedidos_det", "pedet_pk", pecab_pk=self.head["pecab_pk"], pecab_alm=1, estped_pk=state, proa_pk=article.supply["proa_pk"],
                          talla_pk=size["talla_pk"], talla_alm=1, pedet_cant=quantity, pedet_cant_real=0, pedet_precio=article.cost)
                      for article, size, quantity in wanted]
        self.head["pecab_importe"] = sum(article.cost * quantity for article, _, quantity in wanted)

    def receive(self, day, short=False):
        """With the delivery comes the supplier's invoice. A short one lacks a piece here and there."""
        net = gross = Decimal(0)
        for (article, size, quantity), line in zip(self.wanted, self.lines):
            came = quantity - (short and chance.random() < 0.2)
            article.move(size, came)
            line |= {"pedet_cant_real": came, "pedet_fechaent": day, "estped_pk": 3 if came == quantity else 4}
            net += article.cost * came
            gross += article.cost * came * (1 + article.vat / 100)
        gross = rounded(gross)
        invoice = add("frp_factura_proveedor", "frp_pk", pro_pk=self.supplier["pro_pk"], forpa_pk=4, pag_term_pk=self.supplier["pag_term_pk"],
                      frp_numero=f"{day.year}/{300 + 3 * self.head['pecab_pk']}", frp_fecha=day, frp_importe=gross)
        self.head |= {"estped_pk": max(line["estped_pk"] for line in self.lines), "pedet_fechasal": day, "pedet_fechaeen": day, "frp_pk": invoice["frp_pk"],
                      "pecab_referencia": f"ALB-{4000 + 13 * self.head['pecab_pk']}", "pecab_importe": net, "pecab_importe_total": gross}
        for due in due_dates(gross, invoice["pag_term_pk"], day, frp_pk=invoice["frp_pk"]):
            if due["vf_fecha"] < TODAY:
                pay(due, due["vf_fecha"])


def by_supplier(wanted):
    orders = defaultdict(list)
    for article, size, quantity in wanted:
        orders[article.supplier["pro_pk"]].append((article, size, quantity))
    return orders.values()


# ---- Selling -------------------------------------------------------------------------------------------------------------------------------

class Line:
    """What the counter works out for a line: prices include VAT, the surcharge comes on top."""

    def __init__(self, article, size, quantity, customer=WALK_IN, discount=None, state=0):
        self.article, self.size, self.quantity, self.state = article, size, quantity, state
        self.discount = max(article.discount, DISCOUNTS[customer["tcli_pk"]]) if discount is None else discount
        self.rate = article.surcharge if customer.get("cli_recargo") else Decimal(0)
        sign = 1 if quantity > 0 else -1
        price = article.price - article.price * self.discount / 100
        self.net = rounded(price / (1 + article.vat / 100), 3) * sign
        surcharge = self.net * self.rate / 100
        self.amount = rounded(price * sign + surcharge, 3) * abs(quantity)
        self.base = self.net * abs(quantity)
        self.vat = rounded((price - abs(self.net)) * quantity, 3)
        self.surcharge = rounded(surcharge) * abs(quantity)


class Session:
    """A register from opening to closing. `cash` is what its drawer should hold."""

    def __init__(self, register, day, opened, user):
        self.day, self.user, self.cash, self.card = day, user, Decimal(150), Decimal(0)
        self.row = add("cajas_cab", "cajac_pk", cajac_alm=1, caja_pk=register, usu_pk=user, cajac_fecha=day, cajac_horaa=opened, cajac_cambio=self.cash)
        self.move(1, self.cash, opened)

    def move(self, kind, amount, at, **sale):
        add("caja_det", "cajad_pk", cajac_pk=self.row["cajac_pk"], cajac_alm=1, tipooc_pk=kind, cajad_importe=amount, cajad_fecha=self.day, cajad_hora=at, **sale)

    def book(self, at, kind, amount, cash, customer=WALK_IN, card=Decimal(0), **columns):
        """1 sale, 2 on account or money received, 3 return, 4 reserved, 5 expense."""
        sale = add("ventas_cab", "ven_pk", venca_alm=1, usu_pk=self.user, emp_pk=1, cli_pk=customer["cli_pk"], cli_alm=1, tipov_pk=kind, venca_fecha=self.day,
                   venca_hora=at, venca_importe=amount, venca_efectivo=cash, venca_tarjeta=card, banco_pk=1 if card else None, **columns)
        self.move(kind + 2, amount, at, ven_pk=sale["ven_pk"], venca_alm=1)
        self.cash += cash
        self.card += card
        return sale

    def sell(self, at, kind, lines, customer=WALK_IN, card=False, cash=None, voucher=Decimal(0), **columns):
        """Paid by card or in cash, unless another amount of cash is given."""
        total = rounded(sum(line.amount for line in lines))
        due = total - voucher
        paid = {"card": due, "cash": Decimal(0)} if card else {"cash": max(due, Decimal(0)) if cash is None else cash}
        sale = self.book(at, kind, total, customer=customer, venca_base=rounded(sum(line.base for line in lines)), venca_valein=voucher,
                         venca_impiva=rounded(sum(line.vat for line in lines)), venca_imprec=rounded(sum(line.surcharge for line in lines)),
                         forpa_pk=2 if card else customer.get("forpa_pk", 1), pag_term_pk=customer.get("pag_term_pk", 1), **paid, **columns)
        for line in lines:
            add("ventas_det", "vendet_pk", ven_pk=sale["ven_pk"], venca_alm=1, art_pk=line.article.row["art_pk"], talla_pk=line.size["talla_pk"], talla_alm=1,
                tdet_pk=line.state, vendet_cant=line.quantity, vendet_importe=line.amount, vendet_dto=line.discount, vendet_unidad=line.net,
                vendet_imp_unit=line.article.price, vendet_iva=line.article.vat, vendet_requiv=line.rate)
            line.article.move(line.size, -line.quantity)
        return sale

    def close(self, at):
        difference = chance.choice([Decimal(0)] * 9 + [Decimal("-0.5"), Decimal("0.2"), Decimal(-5)])
        self.row |= {"cajac_horac": at, "usu_usu_pk": self.user, "cajac_remanente": self.cash + difference, "cajac_tarjeta": self.card,
                     "cajac_descuadre": difference, "cajac_queda_en_caja": 0}
        self.move(2, difference, at)


invoice_numbers = count(1)
owed = []                                       # due date, document, sale


def document(sale, lines, numbered):
    """An invoice, or a delivery note, which has no number. What is not paid yet gets its due dates."""
    paid = sale["venca_efectivo"] + sale["venca_tarjeta"] + sale["venca_valein"]
    state = 3 if paid >= sale["venca_importe"] else 2 if paid else 1
    head = add("fra_cab", "fracab_pk", fracab_alm=1, fracab_num=f"F{next(invoice_numbers)}" if numbered else "", fracab_tipo=2 if numbered else 1,
               fracab_fecha=sale["venca_fecha"], fracab_bruto=sale["venca_base"], fracab_importe=sale["venca_importe"], fracab_entregado=paid, estfra_pk=state,
               pag_term_pk=sale["pag_term_pk"], forpa_pk=sale["forpa_pk"])
    key = {"fracab_pk": head["fracab_pk"], "fracab_alm": 1}
    sale |= key
    for line in lines:
        net = line.net * line.quantity
        add("fra_det", "fradet_pk", **key, art_pk=line.article.row["art_pk"], fradet_cantidad=line.quantity, fradet_unidad=line.net, fradet_dto=line.discount,
            fradet_importe=net, fradet_iva=line.article.vat, fradet_requiv=line.rate, fradet_impiva=line.amount - net - line.surcharge,
            fradet_imprec=line.surcharge, **({} if state == 3 else {"ven_pk": sale["ven_pk"], "venca_alm": 1}))
    if state < 3:
        owed.extend((due, head, sale) for due in due_dates(sale["venca_importe"] - paid, sale["pag_term_pk"], sale["venca_fecha"], **key))


# ---- Six weeks -----------------------------------------------------------------------------------------------------------------------------

CUSTOMERS_A_DAY = [14, 12, 13, 15, 21, 30]      # Monday to Saturday; the bar has twice as many
deliveries = []                                 # day, order
vouchers = []                                   # sales that issued one
returnable = []                                 # lines sold lately


def moment():
    """Between ten and two, or between five and half past eight."""
    minute = chance.choice([chance.randrange(600, 840), chance.randrange(1020, 1230)])
    return time(minute // 60, minute % 60, chance.randrange(60))


def basket(goods, pieces, customer=WALK_IN):
    lines = []
    for article in set(chance.choices(goods, [article.appeal for article in goods], k=pieces)):
        sizes = [size for size in article.sizes if size["talla_stock"] > 0]
        if sizes:
            size = chance.choice(sizes)
            lines.append(Line(article, size, min(chance.choice([1, 1, 2, 3]) if article.price < 6 else 1, size["talla_stock"]), customer))
    return lines


def order_what_is_missing(day, state=2):
    coming = {size["talla_pk"] for _, order in deliveries for _, size, _ in order.wanted}
    wanted = [(article, size, 2) for article in clothes if not article.discount for size in article.sizes if size["talla_stock"] == 0]
    wanted += [(article, article.sizes[0], 240) for article in bar if article.row["art_stock_actual"] < 250]
    for goods in by_supplier([want for want in wanted if want[1]["talla_pk"] not in coming]):
        order = Order(day, goods, state)
        deliveries.append((day + timedelta(1 if goods[0][0] in bar else chance.randrange(5, 10)), order))


def serve(till, at):
    """One customer of the shop."""
    luck = chance.random()
    if luck < 0.03 and returnable:
        line = returnable.pop(chance.randrange(len(returnable)))
        back = Line(line.article, line.size, -1, discount=line.discount, state=1)
        if chance.random() < 0.5:
            vouchers.append(till.sell(at, 3, [back], venca_valeout=-rounded(back.amount)))
        else:
            till.sell(at, 3, [back])
            till.cash += rounded(back.amount)
        return
    buyer = chance.choice(companies) if luck > 0.98 else chance.choice(people) if luck > 0.75 else WALK_IN
    lines = basket(clothes, 8 if buyer in companies else chance.choice([1, 1, 1, 2, 2, 3]), buyer)
    if not lines:
        return
    total = sum(line.amount for line in lines)
    if buyer in companies:
        document(till.sell(at, 2, lines, buyer, cash=Decimal(0)), lines, numbered=till.day < TODAY - timedelta(10))
    elif buyer is not WALK_IN and total > 60 and till.day > TODAY - timedelta(14) and chance.random() < 0.4:
        document(till.sell(at, 4, lines, buyer, cash=Decimal(20)), lines, numbered=False)
    elif vouchers and vouchers[0]["venca_valeout"] <= total:
        issued = vouchers.pop(0)
        till.sell(at, 1, lines, buyer, card=chance.random() < 0.5, voucher=issued["venca_valeout"])
        issued["venca_valeout"] *= -1
    else:
        sale = till.sell(at, 1, lines, buyer, card=chance.random() < 0.6)
        returnable.extend(lines)
        if buyer is not WALK_IN and chance.random() < 0.1:
            document(sale, lines, numbered=True)


def collect(till):
    """Who owes something pays on the day it is due."""
    for due, head, sale in [entry for entry in owed if entry[0]["vf_fecha"] <= till.day and entry[2]["tipov_pk"] == 2]:
        owed.remove((due, head, sale))
        pay(due, till.day)
        amount = min(rounded(due["vf_importe"]), head["fracab_importe"] - head["fracab_entregado"])
        head["fracab_entregado"] += amount
        head["estfra_pk"] = 3 if head["fracab_entregado"] >= head["fracab_importe"] else 2
        till.book(time(10, 5), 2, 0, amount, next(c for c in companies if c["cli_pk"] == sale["cli_pk"]), venca_obs=f"COBRO FACTURA {head['fracab_num']}",
                  fracab_pk=head["fracab_pk"], fracab_alm=1)


def open_shop(day):
    staff = chance.sample([1, 2, 3], 2)
    till, bar_till = Session(1, day, time(9, 55), staff[0]), Session(2, day, time(9, 50), staff[1])
    collect(till)
    customers = CUSTOMERS_A_DAY[day.weekday()] + chance.randrange(-3, 4)
    for at, where in sorted([(moment(), 1) for _ in range(customers)] + [(moment(), 2) for _ in range(2 * customers)]):
        if where == 1:
            serve(till, at)
        elif lines := basket(bar, chance.choice([1, 2, 2, 3])):
            bar_till.sell(at, 1, lines)
    if chance.random() < 0.3:
        spent = -Decimal(chance.randrange(50, 400)) / 10
        till.book(time(20, 31), 5, spent, spent, venca_base=spent, venca_obs=chance.choice(EXPENSES))
    till.close(time(20, 40))
    bar_till.close(time(20, 36))


for goods in by_supplier([(article, size, 300 if article in bar else chance.choice([1, 2, 2, 3])) for article in clothes + bar for size in article.sizes]):
    Order(OPENING - timedelta(30), goods).receive(OPENING - timedelta(chance.randrange(3, 9)))
for day in (OPENING + timedelta(n) for n in range((TODAY - OPENING).days)):
    for arrival, order in [delivery for delivery in deliveries if delivery[0] <= day]:
        deliveries.remove((arrival, order))
        order.receive(day, short=chance.random() < 0.25)
    if day.weekday() == 0:
        order_what_is_missing(day)
    if day.weekday() < 6:
        open_shop(day)
order_what_is_missing(TODAY - timedelta(1), state=1)

# ---- Out -----------------------------------------------------------------------------------------------------------------------------------

print(f"""
UPDATE empresa SET emp_desc = 'ALMENDRO MODA Y CAFÉ, S.L.', emp_cif = '{SETTINGS[137]}', dp_pk = 1, emp_fact_num = {next(invoice_numbers)};
INSERT INTO dp_dirpostal (dp_pk, pais_pk, prov_pk, cp_pk, dp_calle, dp_numero, dp_telefono) VALUES (1, 1, 29, 29005, 'CALLE NUEVA', '12', '{SETTINGS[135]}');
INSERT INTO cp (cp_pk, cp_municipio, prov_pk) SELECT seq, 'MÁLAGA', 29 FROM seq_29001_to_29018;
UPDATE cajas SET caja_desc = 'TIENDA';
INSERT INTO cajas (caja_pk, caja_desc, caja_alm) VALUES (2, 'BAR', 1);
UPDATE usuarios SET usu_nombre = 'CARMEN', usu_ape1 = 'ALMENDRO', usu_ape2 = 'RUIZ';
UPDATE fam_articulo SET famart_visible = 0;
UPDATE tipo_cliente SET tcli_dto = {DISCOUNTS[STAFF]} WHERE tcli_pk = {STAFF};
INSERT INTO tipo_cliente (tcli_pk, tcli_desc, tcli_dto) VALUES ({REGULAR}, 'CLIENTE HABITUAL', {DISCOUNTS[REGULAR]});""")
for number, value in SETTINGS.items():
    print(f"UPDATE descriptores SET desc_codigo = {sql(value)} WHERE desc_pk = {number};")
print_rows()
print("UPDATE usuarios SET usu_clave = @clave;         -- the one that the first user was told")
