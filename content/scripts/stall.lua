-- What the smith sells, in groups. `equipment` is a record of the action data, whose model has a child "root".
-- The price is in coins. `size` tells how long the model is, and how much of that lies below its middle, in metres.

local Sword, Dagger, Staff = {length = 1.34, below = 0.12}, {length = 0.8, below = 0.05}, {length = 2, below = 0.7}

return {
  {name = "Swords", goods = {
    {name = "Knight's sword", price = 90, equipment = 111, damage = 24, size = Sword},
    {name = "Ember blade", price = 240, equipment = 112, damage = 52, size = Sword},
  }},
  {name = "Daggers", goods = {
    {name = "Ember dagger", price = 75, equipment = 113, damage = 17, size = Dagger},
    {name = "Frost dagger", price = 80, equipment = 114, damage = 18, size = Dagger},
  }},
  {name = "Staffs", goods = {
    {name = "Oak staff", price = 70, equipment = 115, damage = 21, size = Staff},
  }},
}
