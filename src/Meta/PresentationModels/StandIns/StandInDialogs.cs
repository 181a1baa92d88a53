using Pexa.Platform.Outside;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// A dialog that a stand-in for an outside service shows over the game. Closing it gives the answer that
/// <see cref="Answer"/> holds at that moment.
/// </summary>
public abstract class StandInDialogData<TAnswer>() : DialogData(DialogsQueuePriority.Outside)
    where TAnswer : struct
{
    public TAnswer Answer { get; set; }

    /// <summary>Shows the dialog, and fires once with the answer when it is closed.</summary>
    public IObservable<TAnswer> Ask(IDialogDataQueue dialogs) =>
        Observable.Create<TAnswer>(observer =>
        {
            var closing = OnClose.Take(1).Do(_ => dialogs.Dequeue(this)).Select(_ => Answer).Subscribe(observer);
            dialogs.Enqueue(this);
            return closing;
        });
}

public enum TestStoreAnswer
{
    Cancel,
    Pay,
    Decline,
    Defer,
}

public sealed class TestStoreSheetData(StoreProduct product) : StandInDialogData<TestStoreAnswer>
{
    public override DialogType DialogType => DialogType.TestStoreSheet;
    public StoreProduct Product => product;
}

public sealed class TestConsentFormData : StandInDialogData<bool>
{
    public override DialogType DialogType => DialogType.TestConsentForm;
}

/// <summary>An advertisement. The answer is whether it was watched to the end.</summary>
/// <param name="number">The running number of the advertisement, by which the view picks one of several.</param>
public sealed class TestAdData(int number, bool isPersonal) : StandInDialogData<bool>
{
    public const float Seconds = 3;

    public override DialogType DialogType => DialogType.TestAd;
    public int Number => number;
    public bool IsPersonal => isPersonal;
}
