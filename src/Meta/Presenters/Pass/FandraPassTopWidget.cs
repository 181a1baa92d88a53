/*
 * Follows the current module while the widget is enabled, and binds a counter model or null, which
 * hides the counter.
 */
using Kestro.Mediator;
using Pexa.Meta.Models.Navigators;
using Pexa.Meta.State;

namespace Pexa.Meta.Presenters.Pass;

/// <summary>Shows the counter of the pass in the top bar, but only in the modules that belong to the pass.</summary>
public sealed class FandraPassTopWidget : UIElementBase
{
    IMetaNavigator _navigator = null!;
    IMediator _mediator = null!;
    PlayerState _state = null!;

    public FandraPassWidgetControl PassCounter { get; set; } = null!;

    public void SetDependency(IMetaNavigator navigator, IMediator mediator, PlayerState state)
    {
        _navigator = navigator;
        _mediator = mediator;
        _state = state;
    }

    protected override void OnEnabled() =>
        OnDisableDisposables.Add(
            _navigator
                .CurrentModule.Select(module => ModelFor(module?.ModuleName))
                .Subscribe(PassCounter.SetBindingAndSetActive)
        );

    /// <summary>
    /// Each module change within the pass gets a new model. The counter can be clicked in
    /// FandraPass but only be read in QuestsFandraPass; other modules, or none, give null.
    /// </summary>
    FandraPassWidgetModel? ModelFor(ModuleName? module) =>
        module is ModuleName.FandraPass or ModuleName.QuestsFandraPass
            ? new(_mediator, _state, _navigator, clickable: module == ModuleName.FandraPass)
            : null;
}
