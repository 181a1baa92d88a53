namespace Pexa.Meta.PresentationModels;

/// <summary>A row of buttons.</summary>
public interface IPoolableButtonsPresentationModel
{
    IReadOnlyList<IButtonPresentationModel> ButtonModels { get; }

    /// <summary>Of any of them.</summary>
    IObservable<Unit> OnClickAsObservable { get; }
}

/// <summary>Owns its buttons.</summary>
public sealed class PoolableButtonsPresentationModel : IPoolableButtonsPresentationModel, IDisposable
{
    readonly ReactiveEvent<Unit> _onClick = new();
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
            _compositeDisposable.Add(button.OnClick.Subscribe(_onClick.Raise));
            _compositeDisposable.Add(button);
        }
    }

    public IReadOnlyList<IButtonPresentationModel> ButtonModels { get; }
    public IObservable<Unit> OnClickAsObservable => _onClick;

    public void Dispose() => _compositeDisposable.Dispose();
}
