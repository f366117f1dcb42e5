-- The tables of the older database.

CREATE TABLE kd_users (
  userid int(11) NOT NULL AUTO_INCREMENT,
  account varchar(50), password varchar(255), oldpassword varchar(255),
  PRIMARY KEY (userid)
) ENGINE=InnoDB DEFAULT CHARSET=utf8mb4;
