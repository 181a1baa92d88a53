using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Kestro.Encryption;
using Pexa.Meta.Network;

namespace Pexa.Servers;

/// <summary>The web page on which a purchase is paid outside the game. A POST request to its address completes the
/// purchase without money.</summary>
sealed class PaymentPage
{
    const string Name = "pay";

    static readonly PageAnswer Paid = PageAnswer.Page("Paid", "You can go back to the game.");

    readonly MetaServer _server;

    // Addresses are signed instead of stored. So each stays valid until it is paid, whatever else the player opens, and
    // also when the server restarts.
    readonly byte[] _key = LocalKeys.Get("payments", 32);

    sealed record Payment(long PlayerId, int InAppId, string Receipt);

    public PaymentPage(MetaServer server)
    {
        _server = server;
        server.Pages.Map(Name, Serve);
    }

    /// <summary>Prepares the payment of a product.</summary>
    /// <returns>The address of the page on which it is paid.</returns>
    public string Open(MetaCall call, int inAppId)
    {
        Store.Find(call, inAppId);
        var payment = $"{call.Player.PlayerId}.{inAppId}.{RandomNumberGenerator.GetHexString(32)}";
        return $"{_server.Pages.Url}/{Name}/{payment}.{Signature(payment)}";
    }

    PageAnswer Serve(PageRequest request)
    {
        lock (_server.Gate)
        {
            if (Read(request.Rest) is not { } payment)
                return PageAnswer.NotFound;
            try
            {
                return request.Method == "POST" ? Pay(payment) : Offer(payment);
            }
            catch (MetaError refusal)
            {
                return PageAnswer.Page("Not paid", $"The purchase was refused: {refusal.Message}.") with
                {
                    Status = 409,
                };
            }
        }
    }

    PageAnswer Offer(Payment payment)
    {
        var call = new MetaCall(_server, payment.PlayerId);
        if (call.Player.Purchases.Receipts.ContainsKey(payment.Receipt))
            return Paid;
        var inApp = Store.Find(call, payment.InAppId);
        // "rubies_100" reads "100 rubies".
        var words = inApp.Product.Split('_').OrderByDescending(word => char.IsDigit(word[0]));
        return PageAnswer.Page(
            "Test store, no money",
            $"{string.Join(' ', words)} for ${inApp.Dollars:0.00}",
            "Pretend to pay"
        );
    }

    PageAnswer Pay(Payment payment)
    {
        _server.Change(
            payment.PlayerId,
            call =>
            {
                MetaError.Unless(
                    !call.Player.Purchases.Receipts.ContainsKey(payment.Receipt),
                    pexaDTO.RequestErrorCode.PurchaseIsNotValid
                );
                call.Push(
                    MSP.Event.EXTERNAL_PURCHASE_COMPLETE_EVENT,
                    Store.Buy(call, payment.InAppId, payment.Receipt)
                );
            }
        );
        return Paid;
    }

    /// <summary>Reads the end of an address; null if this server has not made it.</summary>
    Payment? Read(string text) =>
        text.Split('.') is [var playerId, var inAppId, var receipt, var signature]
        && signature == Signature($"{playerId}.{inAppId}.{receipt}")
            ? new Payment(
                long.Parse(playerId, CultureInfo.InvariantCulture),
                int.Parse(inAppId, CultureInfo.InvariantCulture),
                receipt
            )
            : null;

    string Signature(string payment) =>
        Convert.ToHexStringLower(HMACSHA256.HashData(_key, Encoding.UTF8.GetBytes(payment)));
}
