namespace Pexa.Meta.PresentationModels;

public sealed record BottomPanelContainer(
    IReadOnlyList<IPoolablePresentationModel> Left,
    IReadOnlyList<IPoolablePresentationModel> Right
);

/// <summary>Collects key hints and sorts them into the two sides of the bottom panel.</summary>
public sealed class BottomPanelHintsBuilder(IPromptButtonPresentationModelFactory factory, BottomPanelConfig config)
{
    readonly List<Container> _list = [];

    /// <param name="alias">The text alias of what the key does.</param>
    /// <param name="black">Whether the icon is black.</param>
    public Container Add(string key, DecorativeKey decorativeKey, string alias, bool black)
    {
        var hint = new Container(key, decorativeKey, alias, black);
        _list.Add(hint);
        return hint;
    }

    public void Clear() => _list.Clear();

    /// <summary>
    /// Creates the hints' models for a device. Hints of equal priority keep the order in which they were added.
    /// </summary>
    public BottomPanelContainer BuildFor(InputDeviceType type)
    {
        var sides = _list
            .OrderBy(hint => config.GetPriority(hint.Key))
            .ToLookup(hint => hint.Anchor, hint => CreateModel(hint, type));
        return new BottomPanelContainer(
            [.. sides[BottomPanelConfig.Anchor.Left]],
            [.. sides[BottomPanelConfig.Anchor.Right]]
        );
    }

    IPromptButtonPresentationModel CreateModel(Container hint, InputDeviceType type)
    {
        var label = LabelModel.Alias(hint.Alias);
        return hint.DecorativeKey == DecorativeKey.None
            ? factory.Create(hint.Key, type, label, hint.Black)
            : factory.CreateDecorative(hint.DecorativeKey, type, label, hint.Black);
    }

    public sealed record Container(string Key, DecorativeKey DecorativeKey, string Alias, bool Black)
    {
        public BottomPanelConfig.Anchor Anchor { get; private set; }

        public void AttachTo(BottomPanelConfig.Anchor anchor) => Anchor = anchor;
    }
}
