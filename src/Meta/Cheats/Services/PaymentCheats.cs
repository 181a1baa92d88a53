using Pexa.Meta.Models.Payments;
using Pexa.Meta.Platform.Payments;

namespace Pexa.Meta.Cheats;

[ExecutableCommand("Payment/ChangePaymentSystem")]
public sealed class ChangePaymentSwitcherCheat(PlayerPrefsBase prefs, IGameRestarter restarter) : ConsoleCommand
{
    [Variable("Payment System Type")]
    public CheatPaymentSystemType PaymentSystemType;

    public override void Execute()
    {
        prefs.SetCheatPaymentSystem((int)PaymentSystemType);
        restarter.Restart(nameof(ChangePaymentSwitcherCheat));
    }
}

/// <summary>Settings of the test purchase.</summary>
/// <param name="DefaultProduct">The store's id of the product that is selected at first.</param>
public sealed record TestPurchaseConfig(string DefaultProduct);

[ExecutableCommand("Payment/TestPurchase")]
public sealed class TestPurchase(IInAppStore store, TestPurchaseConfig config) : ConsoleCommand
{
    [Variable("InApp")]
    public string inApp = config.DefaultProduct;

    /// <summary>Buys the product. A failure is only a warning, because the tester may have cancelled the
    /// purchase.</summary>
    public override void Execute() =>
        store
            .Buy(inApp, PurchaseSource.Shop)
            .Subscribe(_ => { }, error => Log.Warning($"[TestPurchase] {inApp}: {error.Message}"));
}
