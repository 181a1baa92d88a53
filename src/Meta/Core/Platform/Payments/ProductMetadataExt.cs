using System.Globalization;
using System.Text.RegularExpressions;
using Pexa.Platform.Outside;

namespace Pexa.Meta.Platform.Payments;

public static partial class ProductMetadataExt
{
    public static ProductMetadata GetMetadata(this StoreProduct product) =>
        new(product.PriceText, product.Title ?? product.Id, "", product.Currency, product.Price);

    /// <summary>Returns the price as a number. Some stores give it only as a text, from which it is parsed; if that
    /// fails, the result is 0.</summary>
    public static decimal GetLocalizedPrice(this ProductMetadata p)
    {
        if (p.localizedPrice != 0)
            return p.localizedPrice;
        var number = FirstToLastDigit().Match(p.localizedPriceString).Value;
        return decimal.TryParse(number, CultureInfo.CurrentCulture, out var price) ? price : 0;
    }

    [GeneratedRegex(@"\d(.*\d)?")]
    private static partial Regex FirstToLastDigit();
}
