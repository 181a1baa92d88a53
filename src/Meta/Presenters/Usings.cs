global using System.Globalization;
global using System.Numerics;
global using System.Reactive;
global using System.Reactive.Disposables;
global using System.Reactive.Linq;
global using Engine.Entities;
global using Engine.Hosting;
global using Engine.Injection;
global using Engine.Reactive;
global using Engine.Rendering;
global using Engine.Scenes;
global using Engine.Tweens;
global using Engine.UI;
global using Kestro.UI.Base;
global using Kestro.UI.StateSwitcher;
global using Pexa.Common.Localization;
global using Pexa.Meta.Infrastructure;
global using Pexa.Meta.Platform.Audio;
global using Pexa.Meta.Platform.MetaInputService;
global using Pexa.Meta.PresentationModels;
global using Pexa.Meta.Presenters.Animations;
global using Pexa.Meta.Presenters.Common;
global using Pexa.Meta.Presenters.Dialogs;
global using Pexa.Meta.Prompts;
global using Pexa.Utils.Animator;
global using OpacityTable = System.Collections.Generic.IReadOnlyDictionary<
    Pexa.Meta.PresentationModels.CoreUiControlType,
    float
>;
global using TransformTable = System.Collections.Generic.IReadOnlyDictionary<
    Pexa.Meta.PresentationModels.CoreUiControlType,
    Pexa.Meta.PresentationModels.UiControlTransform
>;
