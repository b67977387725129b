/*
 * Checks what a description alone does with values, with no database or window. Raw values are
 * cleaned into the one form in which they are stored, formulas are worked out on the way, and a
 * separate check gives the message for a value that isn't allowed. The last test covers which
 * fields the list shows as columns. The larger tests are tables of input and expected result, so a
 * new rule usually needs only another line.
 */
#include "deneme.h"
#include "ozel_denemesi.h"

#include "ortak/formul.h"

static QStringList adlar(const QList<OzelAlan> &alanlar)
{
    QStringList sonuc;
    for (const OzelAlan &a : alanlar)
        sonuc << a.ad;
    return sonuc;
}

TEST(OzelTanim, valuesAreStoredInOneForm)
{
    const OzelEkranTanim tanim = ozelTanim({ozelAlan("t", "tutar"), ozelAlan("m", "metin"), ozelAlan("e", "evet_hayir"),
                                            ozelAlan("x", "baska"), ozelAlan("km", "sayi", {{"ondalik", 0}})});
    // Amounts get two decimals and halves go away from zero, so 12.345 gives 12.35 and -0.005
    // gives -0.01. Blank text and null remove the field, while an amount that can't be read
    // becomes 0.00. Only a real true counts as yes, not the text "true". Unknown fields go, but a
    // known field of unknown type keeps its value as it is.
    const std::pair<const char *, const char *> durumlar[] = {
        {R"({"t":"abc"})", R"({"t":"0.00"})"},
        {R"({"t":12.5})", R"({"t":"12.50"})"},
        {R"({"t":"12.345"})", R"({"t":"12.35"})"},
        {R"({"t":"-0.005"})", R"({"t":"-0.01"})"},
        {R"({"km":"1234.5"})", R"({"km":"1235"})"},
        {R"({"m":"  Ali  ","t":"  "})", R"({"m":"Ali"})"},
        {R"({"m":"   ","e":"true"})", R"({"e":false})"},
        {R"({"e":true,"yok":"1"})", R"({"e":true})"},
        {R"({"x":[1,2]})", R"({"x":[1,2]})"},
        {R"({"m":null,"t":null})", "{}"},
    };
    for (const auto &[ham, temiz] : durumlar)
        EXPECT_EQ(jsonMetni(tanim.temizle(QJsonDocument::fromJson(ham).object())), temiz) << ham;
}

TEST(OzelTanim, aFormulaSeesTheFieldsBeforeIt)
{
    const OzelEkranTanim tanim =
        ozelTanim({ozelAlan("birimFiyat", "tutar"), ozelAlan("e", "evet_hayir"), ozelAlan("ad", "metin"),
                   ozelAlan("ara", "formul", {{"formul", "birimFiyat * 3 + e + ad + b"}, {"ondalik", 1}}),
                   ozelAlan("b", "sayi"), ozelAlan("son", "formul", {{"formul", "ara / 4 + b"}})});
    // 1.25 * 3 is 3.75, true adds 1, and both the text "7" and b, which comes later, add 0: 4.75,
    // stored with one decimal as 4.8. The second formula takes that rounded value: 4.8 / 4 + 100 =
    // 101.20, where 4.75 would have given 101.19.
    EXPECT_EQ(jsonMetni(tanim.temizle({{"birimFiyat", "1.25"}, {"e", true}, {"ad", "7"}, {"b", "100"}})),
              R"({"ad":"7","ara":"4.8","b":"100.00","birimFiyat":"1.25","e":true,"son":"101.20"})");
    EXPECT_THROW(ozelTanim({ozelAlan("f", "formul", {{"formul", "(1"}})}).temizle({}), FormulHatasi);
    // A formula field without a formula is refused just like one that can't be read.
    EXPECT_THROW(ozelTanim({ozelAlan("f", "formul")}).temizle({}), FormulHatasi);
}

TEST(OzelTanim, saysWhatIsWrong)
{
    const struct {
        QJsonObject alan;
        QJsonValue deger;
        // An empty message means that the value is accepted. For a required yes/no field false is
        // an answer and null is not; a hidden field isn't demanded, and "zorunlu" must be true,
        // not 1. Length counts characters, so "beş" has three. A limit may be written as text, and
        // one that is no number is ignored. A null label gives way to the name.
        QString mesaj;
    } durumlar[] = {
        {ozelAlan("a", "metin", {{"zorunlu", true}}), "  ", "A zorunludur."},
        {ozelAlan("a", "evet_hayir", {{"zorunlu", true}}), QJsonValue(), "A zorunludur."},
        {ozelAlan("a", "evet_hayir", {{"zorunlu", true}}), false, ""},
        {ozelAlan("a", "metin", {{"zorunlu", true}, {"gizli", true}}), "", ""},
        {ozelAlan("a", "metin", {{"zorunlu", 1}}), "", ""},
        {ozelAlan("a", "metin", {{"uzunluk", 3}}), "dört", "A en çok 3 karakter olabilir."},
        {ozelAlan("a", "metin", {{"uzunluk", 3}}), "beş", ""},
        {ozelAlan("a", "tutar", {{"min", 10}}), "9.99", "A izin verilen aralıkta değil."},
        {ozelAlan("a", "tutar", {{"min", "10"}, {"max", "x"}}), "10", ""},
        {ozelAlan("a", "miktar", {{"max", 5}}), "5.01", "A izin verilen aralıkta değil."},
        {ozelAlan("a", "sayi"), "on", "A: geçersiz sayı."},
        {ozelAlan("a", "sayi", {{"ondalik", 1}}), "1.25", "A: en çok 1 ondalık."},
        {ozelAlan("a", "sayi", {{"ondalik", 1}}), "1.50", ""},
        {ozelAlan("a", "metin", {{"zorunlu", true}, {"etiket", QJsonValue()}}), "", "a zorunludur."},
    };
    for (const auto &d : durumlar)
        EXPECT_EQ(ozelTanim({d.alan}).dogrula({{"a", d.deger}}), d.mesaj) << jsonMetni(d.alan).toStdString();
}

TEST(OzelTanim, listsEightFieldsWhereItNamesNone)
{
    // The hidden field stands first, so taking simply the first eight would show it.
    QJsonArray alanlar{ozelAlan("gizli", "metin", {{"gizli", true}})};
    for (const char *ad : {"a", "b", "c", "d", "e", "f", "g", "h", "i"})
        alanlar << ozelAlan(ad, "metin");
    const auto sutunlar = [&](const QJsonObject &liste) {
        return adlar(ozelTanim(alanlar, {{"liste", liste}}).sutunlar()).join("");
    };
    EXPECT_EQ(sutunlar({}), "abcdefgh");
    // Naming only unknown columns counts as naming none: eight visible fields, without the ninth,
    // "i".
    EXPECT_EQ(sutunlar({{"sutunlar", QJsonArray{"yok"}}}), "abcdefgh");
    // Named columns come in the order in which they are named, a hidden one included; the unknown
    // one is skipped.
    EXPECT_EQ(sutunlar({{"sutunlar", QJsonArray{"c", "yok", "gizli", "a"}}}), "cgizlia");
}
