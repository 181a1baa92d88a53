namespace Pexa.Meta.PresentationModels;

/// <summary>A row of buttons.</summary>
public interface IPoolableButtonsPresentationModel
{
    IReadOnlyList<IButtonPresentationModel> ButtonModels { get; }

    /// <summary>Of any of them, after those who listened to the button before: a dialog closes when its work is done.</summary>
    IObservable<Unit> OnClickAsObservable { get; }
}

/// <summary>Owns its buttons.</summary>
public sealed class PoolableButtonsPresentationModel : IPoolableButtonsPresentationModel, IDisposable
{
    readonly CompositeDisposable _compositeDisposable = [];

    public PoolableButtonsPresentationModel(params ICompleteButtonPresentationModel[] buttonModels)
    {
        ButtonModels = buttonModels;
        foreach (var (index, button) in buttonModels.Index())
        {
            button.SetPosition(
                index == 0 ? ButtonPosition.Left
                : index == buttonModels.Length - 1 ? ButtonPosition.Right
                : ButtonPosition.Middle
            );
            _compositeDisposable.Add(button);
        }
    }

    public IReadOnlyList<IButtonPresentationModel> ButtonModels { get; }
    public IObservable<Unit> OnClickAsObservable => ButtonModels.Select(button => button.OnClick).Merge();

    public void Dispose() => _compositeDisposable.Dispose();
}
