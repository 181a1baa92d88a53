using System.Security.Cryptography;
using Pexa.Meta.Network;

namespace Pexa.Servers;

/// <summary>The web page on which a purchase is paid outside the game. A POST request to its address completes the
/// purchase without money.</summary>
sealed class PaymentPage
{
    const string Name = "pay";

    readonly MetaServer _server;

    // The open payments, by player. Each player has at most one: a new payment replaces the last.
    readonly Dictionary<long, Payment> _openPayments = [];

    sealed record Payment(string Token, long PlayerId, int InAppId, Store.InApp InApp);

    public PaymentPage(MetaServer server)
    {
        _server = server;
        server.Pages.Map(Name, Serve);
    }

    /// <summary>Prepares the payment of a product.</summary>
    /// <returns>The address of the page on which it is paid.</returns>
    public string Open(MetaCall call, int inAppId)
    {
        var payment = new Payment(
            RandomNumberGenerator.GetHexString(32),
            call.Player.PlayerId,
            inAppId,
            Store.Find(call, inAppId)
        );
        _openPayments[payment.PlayerId] = payment;
        return $"{_server.Pages.Url}/{Name}/{payment.Token}";
    }

    PageAnswer Serve(PageRequest request)
    {
        lock (_server.Gate)
        {
            if (_openPayments.Values.FirstOrDefault(payment => payment.Token == request.Rest) is not { } payment)
                return PageAnswer.NotFound;
            if (request.Method != "POST")
                return PageAnswer.Page(
                    "Test store, no money",
                    $"{payment.InApp.Product} for ${payment.InApp.Dollars:0.00}",
                    "Pretend to pay"
                );
            _openPayments.Remove(payment.PlayerId);
            try
            {
                _server.Change(
                    payment.PlayerId,
                    call =>
                        call.Push(
                            MSP.Event.EXTERNAL_PURCHASE_COMPLETE_EVENT,
                            Store.Buy(call, payment.InAppId, payment.Token)
                        )
                );
            }
            catch (MetaError refusal)
            {
                return PageAnswer.Page("Not paid", $"The purchase was refused: {refusal.Message}.") with
                {
                    Status = 409,
                };
            }
            return PageAnswer.Page("Paid", "You can go back to the game.");
        }
    }
}
