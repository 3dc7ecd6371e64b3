#pragma once
#include "sql/connection.h"
#include "zoqkernel/nvo_raiz.h"
#include <QHash>

class DataStore;

/// New keys of the tables. Each has a counter in table `indices`, which nobody else writes.
/// Keys are taken on a connection of their own: whatever is being saved is neither committed nor waited for, and two tills never get
/// the same one. Keys that were taken and not used leave a gap.
class nvo_indices : public nvo_raiz {
public:
    /// Takes so many keys that follow each other and are free in the table, and gives the first one. -1 when there are none to be had:
    /// whoever saves then stops, says so and writes nothing.
    long f_get_pk(const QString &pl_tabla, long pl_numero_indices = 1);

    /// For a long run that needs keys one by one: until it ends they are taken by the hundred, since each taking is a commit of its own.
    void f_por_cientos(bool si);

    /// Gives a key to each new row that has none, before update(). False when there are none to be had; the rows stay as they were.
    bool giveKeys(DataStore &lista);

    void f_set_pk(const QString &pl_tabla, long pl_indice);      ///< puts a counter right: the next key to be given out
    void f_al_menos(const QString &pl_tabla, long pl_indice);    ///< raises a counter: from now on no lower keys
    /// After an import: sets every counter behind the highest key of its table, once the user has seen and accepted the changes.
    int f_init_indices();

private:
    Connection &contadores();                    // the connection for the counters
    QString columna(const QString &tabla);       // key column of a table; "" without a counter
    Connection propia;
    struct Taco { long siguiente = 0, quedan = 0; };
    QHash<QString, Taco> tacos;                  // by table: keys that were taken and not given out yet
    bool por_cientos = false;
};
extern Service<nvo_indices> indices;
