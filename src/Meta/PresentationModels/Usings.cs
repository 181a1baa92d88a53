global using System.Numerics;
global using System.Reactive;
global using System.Reactive.Disposables;
global using System.Reactive.Linq;
global using Engine.Hosting;
global using Engine.Injection;
global using Engine.Reactive;
global using Kestro.Localization;
global using Kestro.Mediator;
global using Kestro.QuibGF.State.Container;
global using Pexa.Meta.Operations;
global using Pexa.Meta.Platform.MetaInputService;
global using Pexa.Meta.Prompts;
global using Pexa.Meta.State;
global using Color = Engine.Rendering.Color;
global using OpacityTable = System.Collections.Generic.IReadOnlyDictionary<
    Pexa.Meta.PresentationModels.CoreUiControlType,
    float
>;
global using TransformTable = System.Collections.Generic.IReadOnlyDictionary<
    Pexa.Meta.PresentationModels.CoreUiControlType,
    Pexa.Meta.PresentationModels.UiControlTransform
>;
