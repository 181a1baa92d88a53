/*
 * Holds the arguments for rule functions about queues, tips and profile customizations. Renaming a
 * member, or changing its case, breaks the script that reads it.
 */
namespace Pexa.Meta.Operations;

[JsArgument]
public readonly record struct GetQueueInfoParameters(string queueName, long? serverTime, int? tutorialStep);

[JsArgument]
public readonly record struct GetTipsSettings(JsProgress playerProgress, double playerRating, int numberOfGames);

[JsArgument]
public readonly record struct ProfileCustomizationParameter(pexaDTO.CustomizationType Type, int ID);

[JsArgument]
public readonly record struct ProfileCustomizationParameters(pexaDTO.CustomizationType Type, int[] IDs);
