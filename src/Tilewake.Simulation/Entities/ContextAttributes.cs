namespace Tilewake.Entities;

public sealed class GameAttribute(int index) : ContextAttribute("Game", index);
public sealed class SettlementAttribute(int index) : ContextAttribute("Settlement", index);
public sealed class DailyEnergyAttribute(int index) : ContextAttribute("DailyEnergy", index);
public sealed class WorldAttribute(int index) : ContextAttribute("World", index);
public sealed class InputAttribute(int index) : ContextAttribute("Input", index);
public sealed class EffectAttribute(int index) : ContextAttribute("Effect", index);
public sealed class TutorialAttribute(int index) : ContextAttribute("Tutorial", index);
public sealed class ItemAttribute(int index) : ContextAttribute("Item", index);
